/** Not needed on a phone, where there is no browser page to close. */
export function useConfirmPageClose(_isHeld: boolean) {}

/** Not needed on a phone, where the back key already asks the open page. */
export function askBeforeBack() {}

/** Not needed on a phone, where the app runs only once. */
export function reloadOnSessionChange(_mayRestart: () => Promise<boolean>) {}

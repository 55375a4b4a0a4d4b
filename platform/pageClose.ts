/** A phone's app closes without a question. */
export function useHeldPage(_isHeld: boolean) {}

/** The back key asks the open page by itself. */
export function askBeforeBack() {}

/** There is one app on a phone. */
export function restartWithSession(_mayRestart: () => Promise<boolean>) {}

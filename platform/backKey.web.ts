/** A browser has no such key: its own Back leaves the page. */
export function useBackKey(_handler: () => boolean) {}

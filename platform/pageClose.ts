/** A phone's app closes without a question. */
export function useHeldPage(_isHeld: boolean) {}

import { useEffect } from 'react';

/** While held, the browser asks before it closes or reloads the page. */
export function useHeldPage(isHeld: boolean) {
  useEffect(() => {
    if (!isHeld) return;
    const hold = (event: BeforeUnloadEvent) => event.preventDefault();
    addEventListener('beforeunload', hold);
    return () => removeEventListener('beforeunload', hold);
  }, [isHeld]);
}

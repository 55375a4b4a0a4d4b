import { useCallback, useState } from 'react';
import { useFocusEffect } from '@/platform/screenFocus';

/**
 * For a screen that closes when something slow has finished, such as a save. If the walker has gone on to another
 * screen by then, they stay there, and this one closes when they come back to it.
 */
export function useRunWhenFocused() {
  const [pending, setPending] = useState<{ run: () => void }>();
  useFocusEffect(
    useCallback(() => {
      setPending(undefined);
      pending?.run();
    }, [pending]),
  );
  return (run: () => void) => setPending({ run });
}

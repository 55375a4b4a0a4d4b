import { useCallback, useState } from 'react';
import { useFocusEffect } from '@/platform/screenFocus';

/**
 * For a screen that closes when something slow has finished, such as a save. If the walker has gone on to another
 * screen by then, they stay there, and this one closes when they come back to it.
 */
export function useWayOut() {
  const [way, setWay] = useState<{ take: () => void }>();
  useFocusEffect(
    useCallback(() => {
      setWay(undefined);
      way?.take();
    }, [way]),
  );
  return (take: () => void) => setWay({ take });
}

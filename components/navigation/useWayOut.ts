import { useCallback, useState } from 'react';
import { useFocusEffect } from '@/platform/screenFocus';

/**
 * For a screen that is done once something has ended that took its time. It takes the way out as soon as it is in front:
 * whoever has gone on to another screen meanwhile stays there, and doesn't find this one again as if nothing had
 * happened.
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

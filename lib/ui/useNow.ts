import { useCallback, useState } from 'react';
import { useFocusEffect } from '@/platform/screenFocus';

const HOUR_MS = 3_600_000;

/** The current time. It updates every full hour and when the screen comes to the front. */
export function useNow(): number {
  const [now, setNow] = useState(Date.now);
  useFocusEffect(
    useCallback(() => {
      let timer: ReturnType<typeof setTimeout>;
      const renew = () => {
        setNow(Date.now());
        timer = setTimeout(renew, HOUR_MS - (Date.now() % HOUR_MS));
      };
      renew();
      return () => clearTimeout(timer);
    }, []),
  );
  return now;
}

import { useEffect, useState } from 'react';

const STEP = 10;

/** How many of a long list are drawn: a few more after each frame, so that none takes long. */
export function useGrowing(total: number): number {
  const [count, setCount] = useState(STEP);
  useEffect(() => {
    if (count >= total) return;
    const timer = setTimeout(() => setCount(count + STEP));
    return () => clearTimeout(timer);
  }, [count, total]);
  return count;
}

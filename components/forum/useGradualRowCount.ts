import { useEffect, useState } from 'react';

const STEP = 10;

/**
 * How many rows of a long list to render. The number grows in small steps, so that the screen never freezes.
 */
export function useGradualRowCount(total: number): number {
  const [count, setCount] = useState(STEP);
  useEffect(() => {
    if (count >= total) return;
    const timer = setTimeout(() => setCount(count + STEP));
    return () => clearTimeout(timer);
  }, [count, total]);
  return count;
}

import { useEffect, useState } from 'react';

const GLOW_MS = 1200;

/** True for a moment each time that `isMarked` becomes true. */
export function useBriefHighlight(isMarked: boolean): boolean {
  const [isGlowing, setGlowing] = useState(isMarked);
  useEffect(() => {
    setGlowing(isMarked);
    if (!isMarked) return;
    const timer = setTimeout(() => setGlowing(false), GLOW_MS);
    return () => clearTimeout(timer);
  }, [isMarked]);
  return isGlowing;
}

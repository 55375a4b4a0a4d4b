import { useState } from 'react';

/** So many rows at a time; another list, or another search of it, starts afresh. */
export function useShown(step: number, list?: unknown) {
  const [{ shown, of }, setShown] = useState({ shown: step, of: list });
  const count = of === list ? shown : step;
  return { count, more: () => setShown({ shown: count + step, of: list }) };
}

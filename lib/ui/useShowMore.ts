import { useState } from 'react';

/**
 * How many rows of a long list to show. `more` adds `step` rows. When `list` changes, the count starts again:
 * pass the list itself, or the search that it comes from.
 */
export function useShowMore(step: number, list?: unknown) {
  const [{ shown, of }, setShown] = useState({ shown: step, of: list });
  const count = of === list ? shown : step;
  return { count, more: () => setShown({ shown: count + step, of: list }) };
}

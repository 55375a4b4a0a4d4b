import type { PlannedRouteFell } from '@/lib/routes/routeHills';

/** The hills that a route's picture can mark: those whose place is known. */
export const markedFells = (fells: PlannedRouteFell[]) =>
  fells.filter(({ lat, lng }) => lat !== null && lng !== null);

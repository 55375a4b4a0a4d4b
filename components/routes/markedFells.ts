import type { PlannedRouteFell } from '@/lib/routes/routeHills';

/** Only hills with a known position can be marked on a route's map. */
export const markedFells = (fells: PlannedRouteFell[]) =>
  fells.filter(({ lat, lng }) => lat !== null && lng !== null);

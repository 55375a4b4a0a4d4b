import { onMapMovedByUser } from '@/lib/mapScreen/locate';
import { fitToCoordinates } from '@/lib/mapScreen/mapCamera';
import { plannerState } from '@/lib/routes/plannerState';

/** Leaves room for the controls around the route. */
const PADDING = { top: 110, right: 92, bottom: 160, left: 48 };

export function returnToPlottedRoute() {
  const { line } = plannerState.getState().route;
  if (line.length === 0) return;
  // If the phone is still looking for the user, its answer must not take the map away from the route.
  onMapMovedByUser();
  fitToCoordinates(line, PADDING);
}

import { onMapMovedByUser } from '@/lib/mapScreen/locate';
import { fitToCoordinates } from '@/lib/mapScreen/mapCamera';
import { plannerState } from '@/lib/routes/plannerState';

/** Leaves room for the controls around the route. */
const PADDING = { top: 110, right: 92, bottom: 160, left: 48 };

export function returnToPlottedRoute() {
  const { line } = plannerState.getState().route;
  if (line.length === 0) return;
  // The location button stops glowing, as the map shows the route now and not the user.
  onMapMovedByUser();
  fitToCoordinates(line, PADDING);
}

import { fitToCoordinates } from '@/lib/mapScreen/mapCamera';
import { plannerState } from '@/lib/routes/plannerState';

/** Leaves room for the controls around the route. */
const PADDING = { top: 110, right: 92, bottom: 160, left: 48 };

export const returnToPlottedRoute = () => fitToCoordinates(plannerState.getState().route.line, PADDING);

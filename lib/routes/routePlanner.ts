import './lineDetails';
import * as edits from './plannerEdits';
import * as loads from './plannerLoads';
import { plannerState } from './plannerState';
import * as tracks from './trackLoads';

export { isRouteReady } from './plannerState';
export { routeShown } from './wholeRoute';

/**
 * The route being planned. Screens show its state and ask for steps; line, heights and hills follow by themselves.
 */
export const routePlanner = { state: plannerState, ...edits, ...loads, ...tracks };

import './lineDetails';
import * as edits from './plannerEdits';
import * as loads from './plannerLoads';
import * as tracks from './trackLoads';

export { routeShown } from './wholeRoute';

/**
 * The steps that screens ask for. `plannerState` shows the route they lead to; its line, heights and hills follow by
 * themselves.
 */
export const routePlanner = { ...edits, ...loads, ...tracks };

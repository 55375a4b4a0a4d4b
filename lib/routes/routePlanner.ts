import './lineDetails';
import * as edits from './plannerEdits';
import * as loads from './plannerLoads';
import * as tracks from './trackLoads';

export { routeShown } from './showRoute';

/**
 * All planner actions for screens. `plannerState` holds the resulting route. Its line, heights and hills update by
 * themselves.
 */
export const routePlanner = { ...edits, ...loads, ...tracks };

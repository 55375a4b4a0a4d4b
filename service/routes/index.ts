import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerDirections } from './directions';
import { registerGeneration } from './generate';
import { registerGpx } from './gpx';
import { registerRouteHills } from './hills';
import { registerPlans } from './planned';
import { routeTables } from './tables';

/** Finds walking routes on the service's own map, and stores the routes that users plan. */
export function registerRoutes(app: App, core: Core) {
  migrate(core.database, 'routes', routeTables);
  registerDirections(app, core);
  registerRouteHills(app, core);
  registerGeneration(app, core);
  registerPlans(app, core);
  registerGpx(app, core);
}

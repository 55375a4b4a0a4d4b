import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerDirections } from './directions';
import { registerGeneration } from './generate';
import { registerGpx } from './gpx';
import { registerRouteHills } from './hills';
import { registerPlans } from './planned';
import { routeTables } from './tables';

/** Ways on foot over the ground that the service's own map draws, and the routes that people have planned along them. */
export function registerRoutes(app: App, core: Core) {
  migrate(core.database, 'routes', routeTables);
  registerDirections(app, core);
  registerRouteHills(app, core);
  registerGeneration(app, core);
  registerPlans(app, core);
  registerGpx(app, core);
}

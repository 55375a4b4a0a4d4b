import { type Database, migrate } from '../core/database';
import { addActivities } from './activities';
import { addBasics } from './basics';
import { addCommunity } from './community';
import { addForum } from './forum';
import { addGuides } from './guides';
import { addSummits } from './hills';
import { addMessages } from './messages';
import { addRoutes } from './routes';
import { addSettings } from './settings';
import { addStravaActivities } from './strava';
import { addTrails } from './trails';

/**
 * The demonstration data that `npm start` adds. Later steps build on earlier ones. Add new steps at the end,
 * so that existing databases get them too.
 */
const WHOLE = [
  addCommunity,
  addActivities,
  addForum,
  addMessages,
  addGuides,
  addRoutes,
  addSummits,
  addTrails,
  addStravaActivities,
  addSettings,
];

export function addDemonstration(database: Database, isSmall: boolean) {
  migrate(database, 'first demonstration', [addBasics]);
  if (!isSmall) migrate(database, 'whole demonstration', WHOLE);
}

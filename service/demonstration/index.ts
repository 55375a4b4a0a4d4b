import { type Database, migrate, type Step } from '../core/database';
import { activityDemonstration } from './activities';
import { communityDemonstration } from './community';
import { firstDemonstration } from './first';
import { forumDemonstration } from './forum';
import { guideDemonstration } from './guides';
import { hillsDemonstration } from './hills';
import { messageDemonstration } from './messages';
import { routeDemonstration } from './routes';
import { settingsDemonstration } from './settings';
import { stravaDemonstration } from './strava';
import { trailsDemonstration } from './trails';

/**
 * What each area shows after `npm start`. Every area has steps of its own: data that has been committed stays as it
 * is, and an addition is a further step, so that existing databases get it too. Later areas may build on earlier ones.
 */
const AREAS: Record<string, Step[]> = {
  'demonstration of community': communityDemonstration,
  'demonstration of activities': activityDemonstration,
  'demonstration of the forum': forumDemonstration,
  'demonstration of messages': messageDemonstration,
  'demonstration of settings': settingsDemonstration,
  'demonstration of guides': guideDemonstration,
  'demonstration of routes': routeDemonstration,
  'demonstration of hills': hillsDemonstration,
  'demonstration of trails': trailsDemonstration,
  'demonstration of strava': stravaDemonstration,
};

export function addDemonstration(database: Database, isSmall: boolean) {
  migrate(database, 'demonstration', firstDemonstration);
  if (isSmall) return;
  for (const [area, steps] of Object.entries(AREAS)) migrate(database, area, steps);
}

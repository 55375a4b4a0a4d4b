import type { Database } from '../core/database';
import { seededRandom } from '../country/data';
import { knownHills } from '../country/hills';
import { walkerIds } from './people';

const DAY_MS = 24 * 60 * 60_000;
const YEARS = 6;

/** Hills that the demonstration account has marked by hand, from the years before it used the app. */
const LONG_AGO = {
  areas: ['Northern Fells', 'North Western Fells'],
  hills: [
    'Ben Nevis',
    'Ben Lomond',
    'Cairn Gorm',
    'Tryfan',
    'Pen y Fan',
    'Ingleborough',
    'Kinder Scout',
    'Snaefell',
  ],
};

export function addSummits(database: Database) {
  const { rowan } = walkerIds(database);
  const random = seededRandom(7);
  const climbed = knownHills().filter(
    ({ area, name }) => LONG_AGO.areas.includes(area) || LONG_AGO.hills.includes(name),
  );
  for (const { name } of climbed) {
    const daysAgo = 30 + Math.floor(random() * YEARS * 365);
    database.insert('marked_summits', {
      user_id: rowan,
      hill: name,
      reached_at: new Date(Date.now() - daysAgo * DAY_MS).toISOString(),
    });
  }
}

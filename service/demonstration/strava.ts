import type { Database } from '../core/database';
import { seededRandom } from '../country/data';
import { knownHills } from '../country/hills';
import { CAT_BELLS } from './content';
import { walkerIds } from './people';
import { type Place, walk } from './walks';

const DAY_MS = 24 * 60 * 60_000;
const COUNT = 64;
const FIRST_ID = 9_100_200_300;
const SPORTS = ['Hike', 'Hike', 'Hike', 'Walk', 'Run', 'TrailRun'];
const OWN_NAMES = [
  'Over the tops with Tom',
  'Snow!',
  'Two hours stolen from a Tuesday',
  'Lost the path, found a better one',
];

/** A route up a hill and down another side. It starts and ends a few kilometres away. */
function wayOver([lng, lat]: [number, number], metres: number, random: () => number): Place[] {
  const around = (turn: number, degrees: number, share: number): Place => [
    lat + degrees * Math.cos(turn),
    lng + (degrees * Math.sin(turn)) / Math.cos((lat * Math.PI) / 180),
    Math.round(metres * share),
  ];
  const turn = random() * 2 * Math.PI;
  const wide = 0.012 + random() * 0.03;
  const start = around(turn, wide, 0.25);
  const [up, down] = [around(turn + 0.3, wide / 2, 0.65), around(turn - 0.6, wide * 0.6, 0.6)];
  return [start, up, [lat, lng, metres], down, start];
}

export function addStravaActivities(database: Database) {
  const { rowan } = walkerIds(database);
  const random = seededRandom(11);
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  const hills = knownHills().filter(({ region }) => region === 'lake-district');
  const today = Math.floor(Date.now() / DAY_MS) * DAY_MS;
  const add = (at: number, name: string, sport: string, way: Place[], startMs: number) =>
    database.insert('strava_activities', {
      id: FIRST_ID + at * 7919,
      user_id: rowan,
      name,
      sport_type: sport,
      start_time: new Date(startMs).toISOString(),
      points: JSON.stringify(walk(way, startMs, sport.endsWith('Run'))),
    });

  // The app recorded this walk too, so an import has to recognise it as a duplicate.
  const recorded = database.first<{ start_time: string }>(
    `SELECT start_time FROM activities WHERE user_id = ? AND name LIKE ? AND completed
     ORDER BY start_time DESC LIMIT 1`,
    rowan,
    'Cat%ells%',
  )!;
  add(0, 'Morning Hike', 'Hike', CAT_BELLS.way, Date.parse(recorded.start_time));
  for (let at = 1; at < COUNT; at++) {
    const { position, metres } = pick(hills);
    const startMs = today - (at * 7 + 4) * DAY_MS + (7 + Math.floor(random() * 9)) * 60 * 60_000;
    const sport = pick(SPORTS);
    const part = new Date(startMs).getUTCHours() < 12 ? 'Morning' : 'Afternoon';
    const name = random() < 0.2 ? pick(OWN_NAMES) : `${part} ${sport.replace('TrailRun', 'Trail Run')}`;
    add(at, name, sport, wayOver(position, metres, random), startMs);
  }
}

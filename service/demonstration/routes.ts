import { plannedSecs, waypointAt } from '../activities/plans';
import type { Database } from '../core/database';
import type { Position } from '../country/grid';
import { places } from '../country/ground';
import { catalogueOf, knownHills } from '../country/hills';
import { climbOf } from '../routes/climb';
import { profileOf } from '../routes/directions';
import { addPlan, typeOf } from '../routes/planned';
import { legBetween, lengthOf } from '../routes/search';
import type { Walker } from './content';
import { walkerIds } from './people';

interface Planned {
  by: Walker;
  daysAgo: number;
  name: string;
  activityType?: string;
  /** The villages and hills that the route passes, in order. */
  way: string[];
  isShortest?: boolean;
  /** Visible to everybody, not only to its owner. */
  isPublic?: boolean;
  link?: string;
}

const PLANS: Planned[] = [
  {
    by: 'rowan',
    daysAgo: 1,
    name: 'Catbells and the lake',
    way: ['Portinscale', 'Catbells', 'Maiden Moor', 'Grange', 'Portinscale'],
  },
  {
    by: 'rowan',
    daysAgo: 5,
    name: 'Helvellyn by both edges',
    way: ['Glenridding', 'Helvellyn', 'Glenridding'],
  },
  {
    by: 'rowan',
    daysAgo: 12,
    name: 'Skiddaw before breakfast',
    activityType: 'Trail Running',
    way: ['Keswick', 'Latrigg', 'Skiddaw', 'Keswick'],
  },
  {
    by: 'rowan',
    daysAgo: 30,
    name: 'Snowdon from the pass',
    way: ['Pen-y-Pass', 'Yr Wyddfa (Snowdon)', 'Llanberis'],
  },
  {
    by: 'rowan',
    daysAgo: 44,
    name: 'Straight over the Great Ridge',
    activityType: 'Walking',
    way: ['Castleton', 'Lose Hill', 'Mam Tor', 'Edale'],
    isShortest: true,
  },
  {
    by: 'moira',
    daysAgo: 3,
    name: 'Ben Lomond, the quiet way',
    way: ['Rowardennan', 'Ben Lomond', 'Rowardennan'],
    isPublic: true,
    link: 'practice-ben-lomond',
  },
];

const DAY_MS = 24 * 60 * 60_000;

const positionOfName = (name: string): Position =>
  [...knownHills(), ...places()].find((place) => place.name === name)!.position;

function addRoute(database: Database, plan: Planned, userId: number) {
  const { name, way, activityType = 'Hiking', daysAgo, isShortest = false } = plan;
  const hills = new Map(knownHills().map((hill) => [hill.name, hill]));
  const stops = way.map((stop) => ({ name: stop, position: positionOfName(stop), hill: hills.get(stop) }));
  const line = stops
    .slice(1)
    .flatMap(({ position }, i) => legBetween(stops[i]!.position, position, 'trail')!.slice(i ? 1 : 0));
  const climb = climbOf(profileOf(line));
  const distanceM = Math.round(lengthOf(line));
  const type = typeOf(activityType);
  const id = addPlan(
    database,
    catalogueOf().hills,
    userId,
    {
      name,
      description: '',
      activityType: type,
      line,
      waypoints: stops.map(({ name: stop, position, hill }) => waypointAt(stop, position, hill)),
      distanceM,
      ascentM: climb.ascent,
      descentM: climb.descent,
      durationSecs: plannedSecs(type, distanceM, climb.ascent),
      isShortest,
    },
    { is_private: !plan.isPublic, start_time: new Date(Date.now() - daysAgo * DAY_MS).toISOString() },
  );
  if (plan.link) {
    const expiresAt = new Date(Date.now() + 365 * DAY_MS).toISOString();
    database.insert('route_links', { token: plan.link, activity_id: id, expires_at: expiresAt });
  }
}

export function addRoutes(database: Database) {
  const walkers = walkerIds(database);
  for (const plan of PLANS) addRoute(database, plan, walkers[plan.by]);
}

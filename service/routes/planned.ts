import { activityReply } from '../activities/reply';
import {
  type Activity,
  addActivity,
  addActivityOnce,
  trackSeenBy,
  visibleActivity,
} from '../activities/store';
import { hillsOn, lineOf, type TrackPoint } from '../activities/track';
import type { Columns, Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { amount, type Fields, isFields, readBody, text } from '../core/input';
import type { Position } from '../country/grid';
import { heightAt } from '../country/heights';
import type { Hill } from '../country/hills';
import { readPositions } from './directions';

const MAX_POINTS = 20_000;
const MAX_WAYPOINTS = 31;
const BAD_FIGURES = 'The distance, ascent or time of this route is missing.';

/** "Trail Running" gives "trail_running". */
export const typeOf = (label: string) =>
  label
    .trim()
    .toLowerCase()
    .replace(/[\s-]+/g, '_');

function readPlan(body: Fields) {
  const line = readPositions(body.mapPoints, MAX_POINTS);
  const waypoints = Array.isArray(body.waypoints) ? body.waypoints.filter(isFields) : [];
  if (waypoints.length < 2 || waypoints.length > MAX_WAYPOINTS) {
    throw new Refusal(400, `A route needs 2 to ${MAX_WAYPOINTS} waypoints.`);
  }
  return {
    line,
    waypoints,
    name: text(body.name, 500, 'Give this route a name.').trim(),
    description: text(body.description, 10_000, 'The description is too long.'),
    activityType: typeOf(text(body.activityType, 100, 'Choose an activity type.')),
    distanceM: amount(body.distance, BAD_FIGURES),
    ascentM: amount(body.ascent, BAD_FIGURES),
    descentM: amount(body.descent, BAD_FIGURES),
    durationSecs: amount(body.duration, BAD_FIGURES),
    isShortest: body.shortestRoute === true,
  };
}

export type Plan = ReturnType<typeof readPlan>;

/** A plan has no real times. The made-up ones only keep the points in order. */
const trackOf = (line: Position[]): TrackPoint[] =>
  line.map(([lng, lat], i) => ({ lat, lng, ele: heightAt([lng, lat]), time: Date.now() + i }));

export function addPlan(database: Database, hills: Hill[], userId: number, plan: Plan, more: Columns = {}) {
  const { line, waypoints, isShortest, ...rest } = plan;
  const track = trackOf(line);
  return addActivity(
    database,
    {
      ...rest,
      userId,
      isPrivate: true,
      fells: hillsOn(track, hills),
      track,
    },
    {
      completed: 0,
      recorded_live: 0,
      waypoints: JSON.stringify(waypoints),
      shortest_route: isShortest,
      ...more,
    },
  );
}

export function registerPlans(app: App, core: Core) {
  const { database, requireUser, allowVisitors, catalogue } = core;

  const routeReply = (activity: Activity, viewerId: number) => ({
    ...activityReply(core, activity, viewerId),
    mapPoints: lineOf(trackSeenBy(database, activity, viewerId)),
  });

  app.post('/api/route/save', requireUser, async (context) => {
    const plan = readPlan(await readBody(context));
    const id = addActivityOnce(database, context, {
      add: () => addPlan(database, catalogue().hills, context.get('user').id, plan),
      change: (saved) => database.update('activities', saved, { name: plan.name }),
    });
    return context.json({ success: true, id }, 201);
  });

  // The app needs the token twice, to open the link and to load the route, so it works until it expires.
  app.get('/api/routes/:id{[0-9]+}/transfer', (context) => {
    const link = database.first<Activity>(
      `SELECT activities.* FROM route_links JOIN activities ON activities.id = activity_id
       WHERE token = ? AND activity_id = ? AND deleted_at IS NULL
         AND expires_at > strftime('%Y-%m-%dT%H:%M:%fZ')`,
      context.req.query('token') ?? '',
      Number(context.req.param('id')),
    );
    if (!link) throw new Refusal(404, 'This link has expired.');
    return context.json({ route: routeReply(link, link.user_id) });
  });

  app.get('/api/routes/:id{[0-9]+}/open-info', allowVisitors, (context) => {
    const viewerId = context.get('viewerId');
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    return context.json({ route: routeReply(activity, viewerId) });
  });
}

import type { Context } from 'hono';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { isId, readBody } from '../core/input';
import { activityReply } from './reply';
import { type Activity, addActivity, ownActivity, trackSeenBy } from './store';

/** Tables whose rows move to the joined activity. A user who liked both parts keeps one like. */
const BELONGINGS = [
  'photos',
  'activity_participants',
  'activity_likes',
  'activity_saves',
  'activity_comments',
  'companion_dismissals',
  'notifications',
];

/** Lets administrators join two recordings of one outing. */
export function registerStitch(app: App, core: Core) {
  const { database, requireUser } = core;
  const path = '/api/admin/activity' as const;

  function administrator(context: Context<Env>) {
    const user = context.get('user');
    if (user.role !== 'admin') throw new Refusal(403, 'Only administrators can stitch activities.');
    return user.id;
  }

  /** Creates the joined activity and moves the two parts to the bin. */
  function join(userId: number, ...ids: [number, number]): number {
    const parts = ids
      .map((id) => ownActivity(database, id, userId))
      .sort((a, b) => a.start_time.localeCompare(b.start_time)) as [Activity, Activity];
    const [first, second] = parts;
    const [start, rest] = parts.map((part) => trackSeenBy(database, part, userId));
    const gap = rest![0] && { ...rest![0], segmentBreak: true as const };
    // A detail that is hidden in either part stays hidden.
    const hidden = Object.fromEntries(
      parts.flatMap((part) =>
        Object.entries(JSON.parse(part.visibility_settings)).filter(([, shows]) => shows === false),
      ),
    );
    const stitched = addActivity(
      database,
      {
        userId,
        name: `${first.name} & ${second.name}`.slice(0, 500),
        description: [first.description, second.description].filter(Boolean).join('\n\n'),
        activityType: first.activity_type,
        durationSecs: first.duration_secs + second.duration_secs,
        distanceM: first.distance_m + second.distance_m,
        ascentM: first.ascent_m + second.ascent_m,
        descentM: first.descent_m + second.descent_m,
        isPrivate: Boolean(first.is_private || second.is_private),
        fells: [],
        track: [...start!, ...(gap ? [gap] : []), ...rest!.slice(1)],
      },
      { source_id: 'stitch', start_time: first.start_time, visibility_settings: JSON.stringify(hidden) },
    );
    // A hill that was reached in either part counts as reached.
    database.run(
      `INSERT INTO activity_fells (activity_id, position, name, is_tagged)
       SELECT ?1, row_number() OVER (ORDER BY min(activity_id = ?3), min(position)) - 1, name, min(is_tagged)
       FROM activity_fells WHERE activity_id IN (?2, ?3) GROUP BY name`,
      stitched,
      first.id,
      second.id,
    );
    const take = (table: string, condition = 'true') =>
      database.run(
        `UPDATE OR IGNORE ${table} SET activity_id = ? WHERE activity_id IN (?, ?) AND ${condition}`,
        stitched,
        first.id,
        second.id,
      );
    // Accepted invitations go first, so that an open invitation to the other part doesn't replace them.
    take('activity_participants', "status = 'accepted'");
    for (const table of BELONGINGS) take(table);
    for (const { id } of parts) database.update('activities', id, { deleted_at: new Date().toISOString() });
    return stitched;
  }

  app.get(`${path}/stitch-candidates`, requireUser, (context) => {
    const userId = administrator(context);
    const active = ownActivity(database, Number(context.req.query('routeId')), userId);
    const candidates = database.all<Activity>(
      `SELECT * FROM activities WHERE user_id = ? AND id <> ? AND completed AND deleted_at IS NULL
         AND id IN (SELECT activity_id FROM activity_tracks)
       ORDER BY abs(julianday(start_time) - julianday(?)) LIMIT 200`,
      userId,
      active.id,
      active.start_time,
    );
    return context.json({
      activeRoute: activityReply(core, active, userId),
      candidates: candidates.map((activity) => activityReply(core, activity, userId)),
    });
  });

  app.post(`${path}/stitch`, requireUser, async (context) => {
    const userId = administrator(context);
    const { routeIdA, routeIdB } = await readBody(context);
    if (!isId(routeIdA) || !isId(routeIdB) || routeIdA === routeIdB) {
      throw new Refusal(400, 'Choose two activities.');
    }
    const id = addOnce(database, context, { add: () => join(userId, routeIdA, routeIdB) });
    return context.json({ id }, 201);
  });
}

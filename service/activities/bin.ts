import type { Context } from 'hono';
import { settingsOf } from '../accounts/settings';
import type { Database } from '../core/database';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { activityReply } from './reply';
import { type Activity, trackSeenBy } from './store';
import { mapPointsOf } from './track';

/** All of a user's activities: planned, walked and in the bin. Also restores activities from the bin. */
export function registerBin(app: App, core: Core) {
  const { database, requireUser } = core;

  app.get('/api/mobile/account/gpx', requireUser, (context) => {
    const userId = context.get('user').id;
    clearBin(database, userId);
    const activities = database.all<Activity>(
      'SELECT * FROM activities WHERE user_id = ? ORDER BY start_time DESC, id DESC',
      userId,
    );
    const reply = (belongs: (activity: Activity) => boolean) =>
      activities.filter(belongs).map((activity) => {
        const { tracePoints, ...rest } = activityReply(core, activity, userId);
        // The app follows a plan straight from this list, so a plan comes with its whole line.
        const stretches = activity.completed
          ? (rest.traceSegments ?? [tracePoints]).map((stretch) =>
              stretch.map(([lat, lng]) => ({ lat, lng })),
            )
          : [trackSeenBy(database, activity, userId).map(({ lat, lng }) => ({ lat, lng }))];
        return { ...rest, mapPoints: mapPointsOf(stretches) };
      });
    return context.json({
      completedRoutes: reply(({ deleted_at, completed }) => !deleted_at && completed === 1),
      plannedRoutes: reply(({ deleted_at, completed }) => !deleted_at && completed === 0),
      binRoutes: reply(({ deleted_at }) => deleted_at !== null),
      units: settingsOf(database, userId).distanceUnit === 'mi' ? 'imperial' : 'metric',
    });
  });

  const change = (sql: string) => (context: Context<Env>) => {
    const whose = [Number(context.req.param('id')), context.get('user').id];
    const { changes } = database.run(sql, ...whose);
    if (changes === 0) {
      const isRestored = database.first('SELECT 1 FROM activities WHERE id = ? AND user_id = ?', ...whose);
      // Not 404 for a restored activity: the app would take that as a successful deletion.
      throw new Refusal(isRestored ? 409 : 404, 'This activity is not in your bin.');
    }
    return context.json({ success: true });
  };
  app.post(
    '/api/mobile/activity/:id{[0-9]+}/restore',
    requireUser,
    // Also succeeds for a restored activity: the app may repeat a request whose answer was lost.
    change('UPDATE activities SET deleted_at = NULL WHERE id = ? AND user_id = ?'),
  );
  app.post(
    '/api/mobile/activity/:id{[0-9]+}/permanent-delete',
    requireUser,
    change('DELETE FROM activities WHERE id = ? AND user_id = ? AND deleted_at IS NOT NULL'),
  );
}

/** Activities stay in the bin for a week. */
const clearBin = (database: Database, userId: number) =>
  database.run(
    "DELETE FROM activities WHERE user_id = ? AND deleted_at < strftime('%Y-%m-%dT%H:%M:%fZ', 'now', '-7 days')",
    userId,
  );

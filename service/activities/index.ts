import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerPhotos } from './photos';
import { registerSave } from './save';
import { trackOf, visibleActivity } from './store';
import { activityTables } from './tables';

export function registerActivities(app: App, core: Core) {
  const { database, requireUser } = core;
  migrate(database, 'activities', activityTables);
  registerSave(app, core);
  registerPhotos(app, core);

  app.get('/api/mobile/activity/:id{[0-9]+}', requireUser, (context) => {
    const viewerId = context.get('user').id;
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    const owner = database.first('SELECT id, name, image FROM users WHERE id = ?', activity.user_id);
    const fells = database.all<{ name: string }>(
      'SELECT name FROM activity_fells WHERE activity_id = ? ORDER BY position',
      activity.id,
    );
    return context.json({
      activity: {
        id: activity.id,
        name: activity.name,
        description: activity.description,
        activityType: activity.activity_type,
        startTime: activity.start_time,
        createdAt: activity.created_at,
        updatedAt: activity.updated_at,
        durationSecs: activity.duration_secs,
        distance: activity.distance_m,
        ascent: activity.ascent_m,
        descent: activity.descent_m,
        isPrivate: activity.is_private === 1,
        isOwner: activity.user_id === viewerId,
        completed: true,
        recordedLive: true,
        viewerId,
        user: owner,
        baggedFells: fells,
        mapPoints: trackOf(database, activity.id),
      },
    });
  });
}

import type { Context } from 'hono';
import { peopleSeenBy } from '../accounts/people';
import type { Database } from '../core/database';
import type { App, Core, Env } from '../core/http';
import { notify } from '../notifications/notify';
import { ownActivity, visibleActivity } from './store';

/** Adds the viewer's like or save, or removes it. Returns whether it is there now. */
function toggleMark(database: Database, table: 'activity_likes' | 'activity_saves', context: Context<Env>) {
  const userId = context.get('user').id;
  const activity = visibleActivity(database, Number(context.req.param('id')), userId);
  const mark = [activity.id, userId] as const;
  const { changes } = database.run(`DELETE FROM ${table} WHERE activity_id = ? AND user_id = ?`, ...mark);
  if (changes > 0) return false;
  database.insert(table, { activity_id: activity.id, user_id: userId });
  const type = table === 'activity_likes' ? 'activity_like' : 'activity_save';
  notify(database, { to: activity.user_id, from: userId, type, activityId: activity.id });
  return true;
}

export function registerSocial(app: App, { database, requireUser, allowVisitors }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}' as const;

  app.post(`${path}/like`, requireUser, (context) =>
    context.json({ isLiked: toggleMark(database, 'activity_likes', context) }),
  );

  app.post(`${path}/save`, requireUser, (context) =>
    context.json({ isSaved: toggleMark(database, 'activity_saves', context) }),
  );

  app.post(`${path}/highlight`, requireUser, (context) => {
    const activity = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    const isHighlighted = !activity.highlighted;
    database.update('activities', activity.id, { highlighted: isHighlighted });
    return context.json({ isHighlighted });
  });

  app.get(`${path}/likers`, allowVisitors, (context) => {
    const viewerId = context.get('viewerId');
    const { id } = visibleActivity(database, Number(context.req.param('id')), viewerId);
    return context.json({
      likers: peopleSeenBy(
        database,
        viewerId,
        `AND id IN (SELECT id FROM activity_likes JOIN guests_seen USING (activity_id)
           WHERE id = user_id AND activity_id = ? AND guests_seen.viewer_id = ?1) ORDER BY name`,
        id,
      ),
    });
  });
}

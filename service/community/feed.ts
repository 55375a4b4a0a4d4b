import { activityReply } from '../activities/reply';
import type { Activity } from '../activities/store';
import type { App, Core } from '../core/http';
import { readPage } from '../core/input';

export function registerFeed(app: App, core: Core) {
  const { database, requireUser } = core;

  app.get('/api/mobile/feed/following', requireUser, (context) => {
    const viewerId = context.get('user').id;
    const page = readPage(context);
    const { rows, pagination } = page.take(
      database.all<Activity>(
        `SELECT * FROM activities_seen WHERE viewer_id = ?1 AND completed AND user_id IN (
           SELECT followed_id FROM follows WHERE follower_id = ?1 AND status = 'accepted'
         ) ORDER BY start_time DESC, id DESC LIMIT ?2 OFFSET ?3`,
        viewerId,
        ...page.range,
      ),
    );
    return context.json({ posts: rows.map((row) => activityReply(core, row, viewerId)), pagination });
  });
}

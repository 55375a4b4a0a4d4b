import type { Context } from 'hono';
import type { App, Core, Env } from '../core/http';
import { readPage } from '../core/input';
import { activityReply } from './reply';
import type { Activity } from './store';

const MAX_AT_ONCE = 5000;
const IS_JOURNAL = "coalesce(source_id, '') = 'journal'";

/** The SQL condition of each feed. The activities are already limited to those that the user (?1) may see. */
const FEEDS = {
  all: 'user_id = ?1',
  activities: `user_id = ?1 AND NOT ${IS_JOURNAL}`,
  journals: `user_id = ?1 AND ${IS_JOURNAL}`,
  group: `EXISTS (SELECT 1 FROM activity_participants WHERE activity_id = activities_seen.id AND status = 'accepted'
    AND ?1 IN (activity_participants.user_id, activities_seen.user_id))`,
  highlights: 'user_id = ?1 AND highlighted',
  saved: 'id IN (SELECT activity_id FROM activity_saves WHERE activity_saves.user_id = ?1)',
};

export function registerFeeds(app: App, core: Core) {
  const { database, requireUser } = core;

  function activitiesIn(
    feed: keyof typeof FEEDS,
    userId: number,
    [limit, offset]: readonly [number, number],
  ) {
    return database.all<Activity>(
      `SELECT * FROM activities_seen WHERE viewer_id = ?1 AND completed AND ${FEEDS[feed]}
       ORDER BY start_time DESC, id DESC LIMIT ?2 OFFSET ?3`,
      userId,
      limit,
      offset,
    );
  }

  const reply = (activities: Activity[], userId: number) =>
    activities.map((activity) => activityReply(core, activity, userId));

  function pageOf(context: Context<Env>, feed: keyof typeof FEEDS) {
    const userId = context.get('user').id;
    const page = readPage(context);
    const { rows, pagination } = page.take(activitiesIn(feed, userId, page.range));
    // The app reads saved activities as `posts`.
    return context.json({ [feed === 'saved' ? 'posts' : 'routes']: reply(rows, userId), pagination });
  }

  app.get('/api/mobile/account/feed', requireUser, (context) => {
    const { kind, page } = context.req.query();
    if (page) return pageOf(context, kind === 'activities' || kind === 'journals' ? kind : 'all');
    // Without a page number, the reply is the user's whole list, including planned routes.
    const userId = context.get('user').id;
    const own = database.all<Activity>(
      `SELECT * FROM activities_seen WHERE viewer_id = ?1 AND user_id = ?1 ORDER BY start_time DESC, id DESC LIMIT ?2`,
      userId,
      MAX_AT_ONCE,
    );
    return context.json({ routes: reply(own, userId) });
  });
  app.get('/api/mobile/account/group-activities', requireUser, (context) => pageOf(context, 'group'));
  app.get('/api/mobile/account/highlights', requireUser, (context) => pageOf(context, 'highlights'));
  app.get('/api/mobile/account/saved', requireUser, (context) => pageOf(context, 'saved'));

  app.get('/api/mobile/account/stats', requireUser, (context) =>
    context.json({
      activities: database.all(
        `SELECT id, name, distance_m AS distance, ascent_m AS ascent, duration_secs AS duration,
           activity_type AS activityType, start_time AS createdAt
         FROM activities WHERE user_id = ? AND completed AND deleted_at IS NULL ORDER BY start_time DESC, id DESC`,
        context.get('user').id,
      ),
    }),
  );
}

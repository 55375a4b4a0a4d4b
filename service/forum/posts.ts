import type { Value } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { isId } from '../core/input';
import { POSTS_SEEN, pageReply, postReply, postSeenBy, type SeenPost, viewerOf } from './visiblePosts';

const PAGE_SIZE = 20;

const NEWEST = 'created_at DESC, id DESC';
const ORDERS = new Map([
  ['popular', `likes + helpful DESC, ${NEWEST}`],
  ['trending', "(likes + 2.0 * replies) / (2 + julianday('now') - julianday(created_at)) DESC, id DESC"],
]);

export function registerPosts(app: App, { database, allowVisitors }: Core) {
  app.get('/api/mobile/forum/posts', allowVisitors, (context) => {
    const viewer = viewerOf(context);
    const { sort = '', search = '', topic, myPosts, bookmarked, page = '1' } = context.req.query();
    if (!isId(Number(page))) throw new Refusal(400, 'That page does not exist.');
    const words = `%${search.trim().replace(/[\\%_]/g, '\\$&')}%`;
    const conditions = ["(title LIKE ? ESCAPE '\\' OR body LIKE ? ESCAPE '\\')"];
    const values: Value[] = [viewer.id, words, words];
    if (topic) {
      conditions.push('EXISTS (SELECT 1 FROM json_each(topics) WHERE value = ?)');
      values.push(topic);
    }
    if (myPosts) {
      conditions.push('user_id = ?');
      values.push(viewer.id);
    }
    if (bookmarked) conditions.push("EXISTS (SELECT 1 FROM json_each(mine) WHERE value = 'bookmark')");

    const found = `FROM (${POSTS_SEEN}) WHERE ${conditions.join(' AND ')}`;
    const { count } = database.first<{ count: number }>(`SELECT count(*) AS count ${found}`, ...values)!;
    const posts = database.all<SeenPost>(
      `SELECT * ${found} ORDER BY is_pinned DESC, ${ORDERS.get(sort) ?? NEWEST} LIMIT ? OFFSET ?`,
      ...values,
      PAGE_SIZE,
      (Number(page) - 1) * PAGE_SIZE,
    );
    return context.json({
      posts: posts.map((post) => postReply(database, post, viewer)),
      pages: Math.max(1, Math.ceil(count / PAGE_SIZE)),
    });
  });

  app.get('/api/mobile/forum/posts/:id{[0-9]+}', allowVisitors, (context) => {
    const viewer = viewerOf(context);
    const post = postSeenBy(database, Number(context.req.param('id')), viewer);
    database.update('forum_posts', post.id, { views: post.views + 1 });
    return context.json({ post: pageReply(database, post, viewer) });
  });
}

import type { Context } from 'hono';
import type { App, Core, Env } from '../core/http';
import { readBody } from '../core/input';
import { postSeenBy, viewerOf } from './visiblePosts';

type Kind = 'like' | 'helpful' | 'bookmark';

/** Likes, "helpful" marks and bookmarks on forum posts. */
export function registerMarks(app: App, { database, requireUser }: Core) {
  /**
   * Sets or removes a mark. Without `wanted`, it removes an existing mark and sets a missing one. Returns
   * whether the mark is there now, together with the updated post.
   */
  function mark(context: Context<Env>, kind: Kind, wanted?: boolean) {
    const viewer = viewerOf(context);
    const post = postSeenBy(database, Number(context.req.param('id')), viewer);
    const isMade = wanted ?? !(JSON.parse(post.mine) as string[]).includes(kind);
    const change = isMade
      ? 'INSERT OR IGNORE INTO forum_marks (post_id, user_id, kind) VALUES (?, ?, ?)'
      : 'DELETE FROM forum_marks WHERE post_id = ? AND user_id = ? AND kind = ?';
    database.run(change, post.id, viewer.id, kind);
    return { isMade, ...postSeenBy(database, post.id, viewer) };
  }

  app.post('/api/mobile/forum/posts/:id{[0-9]+}/like', requireUser, (context) => {
    const { isMade, likes } = mark(context, 'like');
    return context.json({ liked: isMade, likeCount: likes });
  });
  app.post('/api/mobile/forum/posts/:id{[0-9]+}/helpful', requireUser, async (context) => {
    const { isMade, helpful } = mark(context, 'helpful', (await readBody(context)).helpful === true);
    return context.json({ helpful: isMade, helpfulCount: helpful });
  });
  app.post('/api/mobile/forum/posts/:id{[0-9]+}/bookmark', requireUser, async (context) => {
    const { isMade } = mark(context, 'bookmark', (await readBody(context)).bookmarked === true);
    return context.json({ bookmarked: isMade });
  });
}

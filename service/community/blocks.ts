import { type App, type Core, Refusal } from '../core/http';
import { isId, readBody } from '../core/input';

/** A block works in both directions. The views in `visibility.ts` apply it. */
export function registerBlocks(app: App, { database, requireUser }: Core) {
  app.get('/api/mobile/account/blocks', requireUser, (context) => {
    const blockedMembers = database.all<{ id: number }>(
      `SELECT users.id, name, image FROM blocks JOIN users ON users.id = blocked_id
       WHERE blocker_id = ? ORDER BY name`,
      context.get('user').id,
    );
    return context.json({ blockedMembers });
  });

  app.post('/api/mobile/account/blocks', requireUser, async (context) => {
    const blockerId = context.get('user').id;
    const blockedId = Number((await readBody(context)).targetUserId);
    const exists = isId(blockedId) && database.first('SELECT 1 FROM users WHERE id = ?', blockedId);
    if (!exists || blockedId === blockerId) throw new Refusal(404, 'This member could not be found.');
    database.transaction(() => {
      database.run(
        'INSERT OR IGNORE INTO blocks (blocker_id, blocked_id) VALUES (?, ?)',
        blockerId,
        blockedId,
      );
      database.run(
        'DELETE FROM follows WHERE (follower_id, followed_id) IN (VALUES (?, ?), (?, ?))',
        blockerId,
        blockedId,
        blockedId,
        blockerId,
      );
    });
    return context.json({ success: true });
  });

  app.delete('/api/mobile/account/blocks', requireUser, async (context) => {
    const blockedId = Number((await readBody(context)).targetUserId);
    if (!isId(blockedId)) throw new Refusal(404, 'This member could not be found.');
    database.run(
      'DELETE FROM blocks WHERE blocker_id = ? AND blocked_id = ?',
      context.get('user').id,
      blockedId,
    );
    return context.json({ success: true });
  });
}

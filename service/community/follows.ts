import type { Context } from 'hono';
import { pageAccessOf } from '../accounts/pageAccess';
import { peopleSeenBy, personOf } from '../accounts/people';
import { settingsOf } from '../accounts/settings';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { isId, readBody } from '../core/input';
import { markAnswered, notify } from '../notifications/notify';

interface FollowRow {
  id: number;
  follower_id: number;
  status: 'pending' | 'accepted';
}

export function registerFollows(app: App, { database, requireUser }: Core) {
  async function readTarget(context: Context<Env>) {
    const viewerId = context.get('user').id;
    const targetId = Number((await readBody(context)).targetUserId);
    if (!isId(targetId) || targetId === viewerId || !personOf(database, targetId, viewerId)) {
      throw new Refusal(404, 'This walker could not be found.');
    }
    return { viewerId, targetId };
  }

  const standing = (viewerId: number, targetId: number) => {
    const { followStatus: status, followerCount } = personOf(database, targetId, viewerId)!;
    return { status, followerCount };
  };

  app.post('/api/mobile/follow', requireUser, async (context) => {
    const { viewerId, targetId } = await readTarget(context);
    const isAsked = settingsOf(database, targetId).isPrivate;
    if (!standing(viewerId, targetId).status) {
      const followId = database.insert('follows', {
        follower_id: viewerId,
        followed_id: targetId,
        status: isAsked ? 'pending' : 'accepted',
      });
      notify(database, {
        to: targetId,
        from: viewerId,
        type: isAsked ? 'follow_request' : 'new_follower',
        followId,
      });
    }
    return context.json(standing(viewerId, targetId));
  });

  app.delete('/api/mobile/follow', requireUser, async (context) => {
    const { viewerId, targetId } = await readTarget(context);
    database.run('DELETE FROM follows WHERE follower_id = ? AND followed_id = ?', viewerId, targetId);
    return context.json(standing(viewerId, targetId));
  });

  app.patch('/api/mobile/account/follow-action', requireUser, async (context) => {
    const { followId, action } = await readBody(context);
    const userId = context.get('user').id;
    const follow = isId(followId)
      ? database.first<FollowRow>(
          'SELECT id, follower_id, status FROM follows WHERE id = ? AND followed_id = ?',
          followId,
          userId,
        )
      : undefined;
    if (!follow) throw new Refusal(404, 'This request has already been answered or withdrawn.');
    if (follow.status === 'accepted') {
      // The request was already accepted. The app may repeat the answer when the reply was lost.
      if (action === 'accept') return context.json({ success: true });
      // Not 404: the app would take that as a successful rejection.
      throw new Refusal(409, 'This request has already been accepted.');
    }
    if (action === 'accept') {
      database.update('follows', follow.id, { status: 'accepted' });
      markAnswered(database, userId, 'follow_id', follow.id);
      notify(database, { to: follow.follower_id, from: userId, type: 'follow_accepted' });
    } else if (action === 'reject') {
      database.run('DELETE FROM follows WHERE id = ?', follow.id);
    } else {
      throw new Refusal(400, 'A request can be accepted or rejected.');
    }
    return context.json({ success: true });
  });

  function listOf(context: Context<Env>, ownerId: number) {
    const viewerId = context.get('user').id;
    const isFollowing = context.req.query('type') === 'following';
    const [listed, whose] = isFollowing ? ['followed_id', 'follower_id'] : ['follower_id', 'followed_id'];
    if (pageAccessOf(database, ownerId, viewerId).locked) return context.json({ users: [] });
    const users = peopleSeenBy(
      database,
      viewerId,
      `AND id IN (SELECT ${listed} FROM follows WHERE ${whose} = ? AND status = 'accepted') ORDER BY name`,
      ownerId,
    );
    return context.json({ users });
  }

  app.get('/api/mobile/account/followers', requireUser, (context) => listOf(context, context.get('user').id));
  app.get('/api/mobile/users/:id{[0-9]+}/follows', requireUser, (context) =>
    listOf(context, Number(context.req.param('id'))),
  );
}

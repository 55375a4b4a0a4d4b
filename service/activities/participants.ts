import { personOf } from '../accounts/people';
import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { readBody } from '../core/input';
import { notify } from '../notifications/notify';
import { type Activity, markActivityChanged, ownActivity, visibleActivity } from './store';

/** An invitation that hasn't been accepted is only visible to the owner and to the invited person. */
const participantsSeenBy = (database: Database, activity: Activity, viewerId: number) =>
  database
    .all<{ id: number; user_id: number; name: string; image: string | null; status: string }>(
      `SELECT activity_participants.id, user_id, name, image, status
       FROM activity_participants JOIN guests_seen USING (activity_id)
       WHERE guests_seen.id = user_id AND activity_id = ? AND viewer_id = ?
         AND (status = 'accepted' OR viewer_id IN (user_id, ?))
       ORDER BY activity_participants.id`,
      activity.id,
      viewerId,
      activity.user_id,
    )
    .map(({ user_id, ...rest }) => ({ ...rest, userId: String(user_id) }));

/** Asks a user to confirm that they were there. Returns the invitation's id. */
export function invite(database: Database, activityId: number, from: number, to: number): number {
  const participantId = database.insert('activity_participants', { activity_id: activityId, user_id: to });
  notify(database, { to, from, type: 'participant_request', activityId, participantId });
  return participantId;
}

/** Lets owners invite people to an activity. `community/invitations` handles the answers. */
export function registerParticipants(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}/participants';

  app.get(path, requireUser, (context) => {
    const viewerId = context.get('user').id;
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    return context.json({ participants: participantsSeenBy(database, activity, viewerId) });
  });

  app.post(path, requireUser, async (context) => {
    const ownerId = context.get('user').id;
    const userId = Number((await readBody(context)).userId);
    const activity = ownActivity(database, Number(context.req.param('id')), ownerId);
    if (userId === ownerId || !personOf(database, userId, ownerId)) {
      throw new Refusal(404, 'This walker could not be found.');
    }
    const participantId = addOnce(database, context, {
      add() {
        if (participantsSeenBy(database, activity, ownerId).some((one) => Number(one.userId) === userId)) {
          throw new Refusal(409, 'This walker has already been invited.');
        }
        return invite(database, activity.id, ownerId, userId);
      },
    });
    markActivityChanged(database, activity.id);
    const added = participantsSeenBy(database, activity, ownerId).find(({ id }) => id === participantId);
    return context.json(added, 201);
  });

  app.delete('/api/mobile/activity/participant/:id{[0-9]+}', requireUser, (context) => {
    const row = database.first<{ id: number; activity_id: number }>(
      'SELECT id, activity_id FROM activity_participants WHERE id = ?',
      Number(context.req.param('id')),
    );
    if (!row) throw new Refusal(404, 'This invitation has been withdrawn.');
    ownActivity(database, row.activity_id, context.get('user').id);
    database.run('DELETE FROM activity_participants WHERE id = ?', row.id);
    markActivityChanged(database, row.activity_id);
    return context.json({ success: true });
  });
}

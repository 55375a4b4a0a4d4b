import { type App, type Core, Refusal } from '../core/http';
import { readBody } from '../core/input';
import { markAnswered, notify } from '../notifications/notify';

interface Invitation {
  id: number;
  activity_id: number;
  owner_id: number;
  status: 'pending' | 'accepted';
}

/** Whoever was taken along says so themselves. */
export function registerInvitations(app: App, { database, requireUser }: Core) {
  app.patch('/api/mobile/activity/participant/:id{[0-9]+}', requireUser, async (context) => {
    const { action } = await readBody(context);
    const userId = context.get('user').id;
    const invitation = database.first<Invitation>(
      `SELECT activity_participants.id, activity_id, activities.user_id AS owner_id, status
       FROM activity_participants JOIN activities ON activities.id = activity_id
       WHERE activity_participants.id = ? AND activity_participants.user_id = ?`,
      Number(context.req.param('id')),
      userId,
    );
    if (!invitation) throw new Refusal(404, 'This invitation has been answered or taken back.');
    if (invitation.status === 'accepted') {
      // Whoever didn't hear that their yes has arrived says it again.
      if (action === 'accept') return context.json({ success: true });
      // A 404 would tell them that their no has arrived.
      throw new Refusal(409, 'This invitation has been accepted already.');
    }
    const { id, activity_id: activityId, owner_id: owner } = invitation;
    if (action === 'accept') {
      database.update('activity_participants', id, { status: 'accepted' });
      markAnswered(database, userId, 'participant_id', id);
      notify(database, { to: owner, from: userId, type: 'participant_accepted', activityId });
    } else if (action === 'decline') {
      database.run('DELETE FROM activity_participants WHERE id = ?', id);
    } else {
      throw new Refusal(400, 'An invitation can be accepted or declined.');
    }
    return context.json({ success: true });
  });
}

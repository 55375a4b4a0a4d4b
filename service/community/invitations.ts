import { type App, type Core, Refusal } from '../core/http';
import { asText, readBody } from '../core/input';
import { markAnswered, notify } from '../notifications/notify';

interface Invitation {
  id: number;
  activity_id: number;
  owner_id: number;
  status: 'pending' | 'accepted' | 'declined';
}

const ANSWERS = new Map<string, Invitation['status']>([
  ['accept', 'accepted'],
  ['decline', 'declined'],
]);

/** Lets invited users say whether they took part in an activity. */
export function registerInvitations(app: App, { database, requireUser }: Core) {
  app.patch('/api/mobile/activity/participant/:id{[0-9]+}', requireUser, async (context) => {
    const answer = ANSWERS.get(asText((await readBody(context)).action));
    if (!answer) throw new Refusal(400, 'An invitation can be accepted or declined.');
    const userId = context.get('user').id;
    const invitation = database.first<Invitation>(
      `SELECT activity_participants.id, activity_id, activities.user_id AS owner_id, status
       FROM activity_participants JOIN activities ON activities.id = activity_id
       WHERE activity_participants.id = ? AND activity_participants.user_id = ?`,
      Number(context.req.param('id')),
      userId,
    );
    if (!invitation) throw new Refusal(404, 'This invitation has been withdrawn.');
    const { id, activity_id: activityId, owner_id: owner, status } = invitation;
    // The app may repeat the answer when the reply was lost.
    if (status === answer) return context.json({ success: true });
    if (status !== 'pending') throw new Refusal(409, `This invitation has already been ${status}.`);
    // A declined invitation stays in the table, so that nobody invites the same user again.
    database.update('activity_participants', id, { status: answer });
    markAnswered(database, userId, 'participant_id', id);
    if (answer === 'accepted')
      notify(database, { to: owner, from: userId, type: 'participant_accepted', activityId });
    return context.json({ success: true });
  });
}

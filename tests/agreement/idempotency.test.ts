import { beforeAll, expect, test, vi } from 'vitest';
import { normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { normaliseComments } from '@/lib/activities/comments';
import { uploadMedia } from '@/lib/activities/mediaUpload';
import { invite } from '@/lib/activities/participants';
import { moveToBin, toggleCommentLike, toggleLike, toggleSaved } from '@/lib/activities/requests';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys, type IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { activityEdits } from '@/lib/changes/activityEdits';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { deleteContent } from '@/lib/forum/writing';
import { uploadAttachment } from '@/lib/messages/attachments';
import { respondToRequest } from '@/lib/messages/inbox';
import { reportMember } from '@/lib/messages/memberReport';
import { normaliseConversationSummaries } from '@/lib/messages/records';
import { sendToUser } from '@/lib/messages/sendToUser';
import { createNotifications } from '@/lib/notifications/list';
import { normaliseNotifications } from '@/lib/notifications/record';
import { requestAsUser } from '@/lib/session/asUser';
import { addZone } from '@/lib/settings/addZone';
import { sendReport } from '@/lib/tools/report';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { createTestService } from '@/service/testing';

/** The id of another walker in the demonstration data. */
const MOIRA = '2';

const home = { label: 'Home', lat: 54.6, lng: -3.13, radiusMetres: 200 };
const idea = { type: 'idea', description: 'Larger letters.', pageUrl: '', openedAt: '' } as const;
const spam = { reason: 'Spam or misleading', details: '' };

const photo = { uri: `${files.cache}top.webp`, name: 'top.webp', type: 'image/webp' };
beforeAll(() => files.write(photo.uri, 'RIFF----WEBP'));

const noScreenshots = createPickedFiles<string>({ max: 0, maxBytes: 0 });

/** A signed-in phone whose connection can be cut. */
async function phone() {
  const { app, send, signIn } = createTestService();
  await secureStore.set('api_token', (await signIn()).token);
  vi.stubGlobal('fetch', (address: string, init: RequestInit) =>
    app.request(address.slice(new URL(address).origin.length), init),
  );
  return {
    database: app.database,
    /** Counts the rows of a table. `rows` may include a condition. */
    count: (rows: string) =>
      app.database.first<{ count: number }>(`SELECT count(*) AS count FROM ${rows}`)!.count,
    /**
     * Makes a request whose answer gets lost: the service does the work, but the phone doesn't hear of it.
     * Returns whether the request was fulfilled or rejected on the phone.
     */
    async lose(path: string, ask: () => Promise<unknown>) {
      await send('POST', '/api/practice/faults', { body: { path, lost: true } });
      const [end] = await Promise.allSettled([ask()]);
      await send('POST', '/api/practice/faults', { body: { path } });
      return end.status;
    },
  };
}

test.each<[string, string, string, (keys: IdempotencyKeys) => Promise<unknown>]>([
  ['a photo', 'photos', '/api/mobile/activity/1/photos', (keys) => uploadMedia('1', photo, keys)],
  [
    'an activity sent to a walker',
    'messages',
    '/api/mobile/messages/*',
    (keys) => sendToUser('1', MOIRA, keys),
  ],
  ['a file for a chat', 'uploads', '/api/mobile/messages/upload', (keys) => uploadAttachment(photo, keys)],
  ['a bug report', 'feedback', '/api/beta-feedback', (keys) => sendReport(noScreenshots, idea, keys)],
  ['a privacy zone', 'privacy_zones', '/api/mobile/account/privacy-zones', (keys) => addZone(home, keys)],
  [
    'an invitation',
    'activity_participants',
    '/api/mobile/activity/1/participants',
    (keys) => invite('1', MOIRA, keys),
  ],
  ['a report of a member', 'reports', '/api/community/*', (keys) => reportMember(MOIRA, '1', spam, keys)],
])('%s whose answer was lost is there once after the next try', async (_, table, path, make) => {
  const { count, lose } = await phone();
  const before = count(table);
  const keys = createIdempotencyKeys();
  expect(await lose(path, () => make(keys))).toBe('rejected');
  expect(count(table)).toBe(before + 1);
  await make(keys);
  expect(count(table)).toBe(before + 1);
});

const deleteComment = () => requestAsUser('/activity/1/comments?commentId=2', { method: 'DELETE' });

test.each<[string, string, string, () => Promise<unknown>]>([
  ['an activity', 'activities WHERE deleted_at IS NULL', '/activity/1', () => moveToBin('1')],
  ['a comment', 'activity_comments', '/activity/1/comments', deleteComment],
  ['a forum post', 'forum_posts', '/forum/posts/1', () => deleteContent({ kind: 'post', id: 1 })],
  [
    'a forum reply',
    'forum_replies WHERE deleted_at IS NULL',
    '/forum/replies/1',
    () => deleteContent({ kind: 'reply', id: 1 }),
  ],
])('%s can be deleted again if the answer to the first try was lost', async (_, table, path, remove) => {
  const { count, lose } = await phone();
  await requestAsUser('/activity/1/comments', jsonBody({ body: 'Cold hands' }));
  await requestAsUser('/forum/posts', jsonBody({ title: 'Gloves', bodyText: 'Which ones?' }));
  await requestAsUser('/forum/posts/1/replies', jsonBody({ content: 'Mittens' }));
  const before = count(table);
  expect(await lose(`/api/mobile${path}`, remove)).toBe('rejected');
  expect(count(table)).toBe(before - 1);
  await remove();
});

const { answerFollow, answerInvitation } = createNotifications();

test.each([true, false])('a question whose answer got lost can be answered again, yes: %s', async (isYes) => {
  const { database, lose } = await phone();
  const follow = database.insert('follows', { follower_id: MOIRA, followed_id: 1, status: 'pending' });
  const participant = database.insert('activity_participants', { activity_id: 1, user_id: 1 });
  const request = database.insert('conversations', { status: 'request', created_by: MOIRA });
  for (const user_id of [1, MOIRA]) {
    database.insert('conversation_members', { conversation_id: request, user_id });
  }
  database.insert('messages', { conversation_id: request, sender_id: MOIRA, content: 'Hello' });
  const [asked, invited] = normaliseNotifications([
    { id: 1, type: 'follow_request', follow: { id: follow, status: 'pending' } },
    { id: 2, type: 'participant_request', participant: { id: participant, status: 'pending' } },
  ]);
  const [written] = normaliseConversationSummaries([{ id: request }]);
  for (const [path, answer] of [
    ['/account/follow-action', () => answerFollow(asked!, isYes)],
    [`/activity/participant/${participant}`, () => answerInvitation(invited!, isYes)],
    [
      `/messages/${request}`,
      () => respondToRequest({ ...written!, id: `${request}` }, isYes ? 'accept' : 'reject'),
    ],
  ] as const) {
    expect(await lose(`/api/mobile${path}`, answer)).toBe('rejected');
    await answer();
  }
});

test('a request that was accepted can’t be declined, even if the first answer was lost', async () => {
  const { database, lose } = await phone();
  const follow = database.insert('follows', { follower_id: MOIRA, followed_id: 1, status: 'pending' });
  const participant = database.insert('activity_participants', { activity_id: 1, user_id: 1 });
  const [asked, invited] = normaliseNotifications([
    { id: 1, type: 'follow_request', follow: { id: follow, status: 'pending' } },
    { id: 2, type: 'participant_request', participant: { id: participant, status: 'pending' } },
  ]);
  await lose('/api/mobile/account/follow-action', () => answerFollow(asked!, true));
  await expect(answerFollow(asked!, false)).rejects.toThrow('already been accepted');
  await lose(`/api/mobile/activity/participant/${participant}`, () => answerInvitation(invited!, true));
  await expect(answerInvitation(invited!, false)).rejects.toThrow('already been accepted');
});

const [card] = normaliseActivityCardItems([{ id: 1 }]);
const [comment] = normaliseComments([{ id: 1, body: 'Cold hands' }]);
const shown = () => activityEdits.apply([card!], activityEdits.store.getState())[0]!;
async function likeComment() {
  comment!.isLiked = await toggleCommentLike('1', comment!);
}

test.each<[string, string, string, () => Promise<void>, () => boolean]>([
  ['a like', 'activity_likes', '/like', () => toggleLike(shown()), () => shown().isLiked],
  ['a bookmark', 'activity_saves', '/save', () => toggleSaved(shown()), () => shown().isSaved],
  ['a comment’s like', 'activity_comment_likes', '/comments', likeComment, () => comment!.isLiked],
])(
  '%s whose answer was lost shows as the service has it after the next try',
  async (_, table, path, press, isOn) => {
    const { count, lose } = await phone();
    await requestAsUser('/activity/1/comments', jsonBody({ body: 'Cold hands' }));
    activityEdits.startLoad()([card!]);
    const before = count(table);
    await lose(`/api/mobile/activity/1${path}`, press);
    expect([isOn(), count(table)]).toEqual([false, before + 1]);
    await press();
    expect([isOn(), count(table)]).toEqual([false, before]);
    await press();
    expect([isOn(), count(table)]).toEqual([true, before + 1]);
  },
);

import { expect, test } from 'vitest';
import { getNotificationPresentation, notificationRoute } from '@/lib/notifications/presentation';
import { normaliseNotifications } from '@/lib/notifications/record';
import { changeSettings } from '@/service/accounts/settings';
import { addImportJob } from '@/service/imports/store';
import { walksToImport } from '@/service/imports/testing';
import type { NotificationKind } from '@/service/notifications/notify';
import { createTestService } from '@/service/testing';

async function twoWalkers() {
  const { app, send, signIn, signUp } = createTestService();
  const [rowan, ewan] = [await signIn(), await signUp('Ewan')];
  const as = (who: typeof rowan) => ({
    id: who.user.id,
    ask: async (method: string, path: string, body?: object) =>
      (await send(method, path, { ...who, body })).body,
    hears: async () =>
      normaliseNotifications((await send('GET', '/notifications', who)).body.notifications)[0]!,
  });
  return { database: app.database, rowan: as(rowan), ewan: as(ewan) };
}

type Two = Awaited<ReturnType<typeof twoWalkers>>;

const inviteEwan = ({ rowan, ewan }: Two) =>
  rowan.ask('POST', '/activity/1/participants', { userId: String(ewan.id) });

async function askToFollowEwan({ database, rowan, ewan }: Two) {
  changeSettings(database, ewan.id, { isPrivate: true });
  await rowan.ask('POST', '/follow', { targetUserId: String(ewan.id) });
}

interface Story {
  to: 'rowan' | 'ewan';
  happens: (two: Two) => Promise<unknown>;
  says: string;
  /** Null if the user has to answer the notification before it can be opened. */
  opens: RegExp | null;
}

/** What causes each kind of notification, and what the app shows. The first activity is Rowan's. */
const STORIES: Record<NotificationKind, Story> = {
  activity_like: {
    to: 'rowan',
    happens: ({ ewan }) => ewan.ask('POST', '/activity/1/like'),
    says: 'Ewan liked “Cat Bells hike”',
    opens: /^\/activity\/1$/,
  },
  activity_save: {
    to: 'rowan',
    happens: ({ ewan }) => ewan.ask('POST', '/activity/1/save'),
    says: 'Ewan saved “Cat Bells hike”',
    opens: /^\/activity\/1$/,
  },
  activity_comment: {
    to: 'rowan',
    happens: ({ ewan }) => ewan.ask('POST', '/activity/1/comments', { body: 'Fine day' }),
    says: 'Ewan Fine day on “Cat Bells hike”',
    opens: /^\/activity\/1\?openComments=1&commentId=\d+$/,
  },
  participant_request: {
    to: 'ewan',
    happens: inviteEwan,
    says: 'Rowan Airey invited you to “Cat Bells hike”',
    opens: null,
  },
  participant_accepted: {
    to: 'rowan',
    async happens(two) {
      const { id } = await inviteEwan(two);
      await two.ewan.ask('PATCH', `/activity/participant/${id}`, { action: 'accept' });
    },
    says: 'Ewan joined “Cat Bells hike”',
    opens: /^\/activity\/1$/,
  },
  new_follower: {
    to: 'ewan',
    happens: ({ rowan, ewan }) => rowan.ask('POST', '/follow', { targetUserId: String(ewan.id) }),
    says: 'Rowan Airey followed you',
    opens: /^\/profile\/\d+$/,
  },
  follow_request: {
    to: 'ewan',
    happens: askToFollowEwan,
    says: 'Rowan Airey wants to follow you',
    opens: null,
  },
  follow_accepted: {
    to: 'rowan',
    async happens(two) {
      await askToFollowEwan(two);
      const { follow } = await two.ewan.hears();
      await two.ewan.ask('PATCH', '/account/follow-action', { followId: follow!.id, action: 'accept' });
    },
    says: 'Ewan accepted your follow request',
    opens: /^\/profile\/\d+$/,
  },
  forum_reply: {
    to: 'rowan',
    async happens({ rowan, ewan }) {
      const { id } = await rowan.ask('POST', '/forum/posts', { title: 'Sharp Edge', bodyText: 'Dry?' });
      await ewan.ask('POST', `/forum/posts/${id}/replies`, { content: 'Since Monday.' });
    },
    says: 'Ewan replied in the Mountain Forum',
    opens: /^\/forum-post\/\d+\?replyId=\d+$/,
  },
  import_complete: {
    to: 'rowan',
    async happens({ database, rowan }) {
      const id = addImportJob(database, rowan.id, 'strava', walksToImport(rowan.id, 2));
      await rowan.ask('POST', `/api/import-jobs/${id}/process`);
    },
    says: 'Import complete 2 activities imported',
    opens: /^\/\(tabs\)\/account\/imports\?notificationId=\d+$/,
  },
};

test.each(Object.entries(STORIES))(
  '%s reaches the walker with its words and its page',
  async (type, story) => {
    const two = await twoWalkers();
    await story.happens(two);
    const news = await two[story.to].hears();
    expect(news.type).toBe(type);
    const { name, action } = getNotificationPresentation(news);
    expect(`${name} ${action}`).toBe(story.says);
    if (story.opens) expect(notificationRoute(news)).toMatch(story.opens);
    else expect(notificationRoute(news)).toBeNull();
  },
);

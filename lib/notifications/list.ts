import { jsonBody } from '@/lib/api/client';
import { asObject, type JsonObject, readNumber } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { followerAccepted } from '@/lib/changes/followsChanged';
import { blocksChanged } from '@/lib/community/memberBlocked';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import { createPages } from '@/lib/ui/pages';
import { type AnswerStatus, type AppNotification, normaliseNotifications } from './record';
import { getNotificationUnreadCount, setNotificationUnreadCount } from './unreadCount';

const PAGE_SIZE = 50;
const MAX_LISTED = 10_000;
const MAX_COUNTED = 100_000;

export type Section = 'all' | 'community' | 'forum';

const notificationViewForType = (type: string): Section =>
  type.startsWith('forum_') ? 'forum' : 'community';

export const isInSection = (section: Section, { type }: AppNotification) =>
  section === 'all' || notificationViewForType(type) === section;

type Changes = Pick<AppNotification, 'isRead' | 'follow' | 'participant'>;

const edits = createEdits<Changes>();

/**
 * The list on the notifications screen, with its actions. It also keeps the app's unread count up to date.
 */
export function createNotifications() {
  /** The read states that are still being sent, by notification. */
  const underway = new Map<number, boolean>();
  let lastCount: number | undefined;

  function setCount(count: number) {
    setNotificationUnreadCount(count);
    lastCount = getNotificationUnreadCount();
  }
  const changeCount = (by: number) => setCount(getNotificationUnreadCount() + by);

  /** Takes over the service's count, corrected by the read states that haven't reached the service yet. */
  function countAnew({ unreadCount }: JsonObject, page: AppNotification[]) {
    const told = readNumber(unreadCount) ?? -1;
    let count = told >= 0 ? Math.min(MAX_COUNTED, told) : page.filter(({ isRead }) => !isRead).length;
    for (const [id, isRead] of underway) {
      if (page.find((entry) => entry.id === id)?.isRead === isRead) underway.delete(id);
      else count += isRead ? -1 : 1;
    }
    setCount(count);
  }

  const pages = createPages<AppNotification>({
    pageSize: PAGE_SIZE,
    max: MAX_LISTED,
    edits,
    outdatedBy: [blocksChanged],
    // If the unread count has changed since the list was loaded, there are new notifications.
    reloadOnFocus: () => getNotificationUnreadCount() !== lastCount,
    async load(page, signal) {
      const reply = asObject(
        await fetchJsonAsUser(`/notifications?page=${page}&limit=${PAGE_SIZE}`, { signal }),
      );
      const items = normaliseNotifications(reply.notifications, PAGE_SIZE);
      countAnew(reply, items);
      const { hasMore, nextPage } = asObject(reply.pagination);
      const isNumbered = typeof nextPage === 'number' && Number.isInteger(nextPage);
      return { items, nextPage: hasMore && isNumbered ? nextPage : null };
    },
  });

  const listed = () => edits.apply(pages.store.getState().value?.items ?? [], edits.store.getState());

  async function sendRead(
    { id }: AppNotification,
    isRead: boolean,
    request: Parameters<typeof requestAsUser>[1],
  ) {
    if (listed().find((entry) => entry.id === id)?.isRead === isRead) return;
    underway.set(id, isRead);
    changeCount(isRead ? -1 : 1);
    try {
      await edits.updateOptimistically(id, { isRead }, () => requestAsUser(`/notifications/${id}`, request));
    } catch (error) {
      // If a reload has shown this state, the service did get the change, and the count is right.
      if (underway.has(id)) changeCount(isRead ? 1 : -1);
      throw error;
    } finally {
      underway.delete(id);
    }
  }

  async function answer({ id }: AppNotification, request: () => Promise<unknown>, changes: Partial<Changes>) {
    await request();
    edits.update(id, changes);
    void pages.run('quiet');
  }

  return {
    pages,
    updateNotificationReadState: (item: AppNotification, isRead: boolean) =>
      sendRead(item, isRead, jsonBody({ isRead }, 'PATCH')),
    /** Opening a notification marks it as read. Failures are ignored: the page opens anyway. */
    markOpened: (item: AppNotification) => sendRead(item, true, { method: 'PATCH' }).catch(() => {}),
    async deleteNotification({ id }: AppNotification) {
      await requestAsUser(`/notifications/${id}`, { method: 'DELETE' });
      if (listed().find((entry) => entry.id === id)?.isRead === false) changeCount(-1);
      edits.remove(id);
    },
    async markAllRead() {
      await requestAsUser('/notifications', { method: 'POST' });
      pages.change(({ nextPage }) => {
        const items = listed().map((item) => ({ ...item, isRead: true }));
        edits.startLoad()(items);
        return { items, nextPage };
      });
      setCount(0);
    },
    async deleteAll() {
      await requestAsUser('/notifications', jsonBody({ all: true }, 'DELETE'));
      pages.change(() => ({ items: [], nextPage: null }));
      setCount(0);
    },
    async answerFollow(item: AppNotification, isAccepted: boolean) {
      const follow = item.follow!;
      const body = { followId: follow.id, action: isAccepted ? 'accept' : 'reject' };
      const status: AnswerStatus = isAccepted ? 'accepted' : 'rejected';
      const request = { ...jsonBody(body, 'PATCH'), deletes: !isAccepted };
      await answer(item, () => requestAsUser('/account/follow-action', request), {
        follow: { ...follow, status },
      });
      if (isAccepted) followerAccepted.emit();
    },
    async answerInvitation(item: AppNotification, isAccepted: boolean) {
      const participant = item.participant!;
      const body = { action: isAccepted ? 'accept' : 'decline' };
      const status: AnswerStatus = isAccepted ? 'accepted' : 'declined';
      const request = { ...jsonBody(body, 'PATCH'), deletes: !isAccepted };
      await answer(item, () => requestAsUser(`/activity/participant/${participant.id}`, request), {
        participant: { ...participant, status },
      });
      // The activity now appears among the user's own group activities.
      if (isAccepted) activityAdded.emit();
    },
  };
}

export type Notifications = ReturnType<typeof createNotifications>;

import type {
  LocalNotification,
  NotificationContent,
  NotificationPermission,
  Notifications,
  NotificationTap,
} from './notifications.types';

/** The phone's notifications in a test: what it answers, and what the app has done. */
export const fakeNotifications = {
  permission: 'granted' as NotificationPermission,
  /** The permission after the app has asked. After one refusal, it may still be "undetermined". */
  answer: 'granted' as NotificationPermission,
  pushToken: 'device-token' as string | null,
  badge: 0,
  posted: new Map<string, LocalNotification>(),
  lastTap: null as NotificationTap | null,
  tapListeners: new Set<(tap: NotificationTap) => void>(),
  receivedListeners: new Set<(content: NotificationContent) => void>(),
};

export const notifications = {
  permission: async () => fakeNotifications.permission,
  async requestPermission() {
    if (fakeNotifications.permission === 'undetermined')
      fakeNotifications.permission = fakeNotifications.answer;
    return fakeNotifications.permission;
  },
  pushToken: async () => fakeNotifications.pushToken,
  presentWith() {},
  async setChannel() {},
  post: async (notification) => void fakeNotifications.posted.set(notification.id, notification),
  dismiss: async (id) => void fakeNotifications.posted.delete(id),
  dismissAll: async () => fakeNotifications.posted.clear(),
  async setBadge(count) {
    fakeNotifications.badge = count;
  },
  lastTap: async () => fakeNotifications.lastTap,
  async forgetLastTap() {
    fakeNotifications.lastTap = null;
  },
  onTap(listener) {
    fakeNotifications.tapListeners.add(listener);
    return () => fakeNotifications.tapListeners.delete(listener);
  },
  onReceived(listener) {
    fakeNotifications.receivedListeners.add(listener);
    return () => fakeNotifications.receivedListeners.delete(listener);
  },
} satisfies Notifications;

import type {
  LocalNotification,
  NotificationContent,
  NotificationPermission,
  Notifications,
  NotificationTap,
} from './notifications.types';

/** The phone's notifications in a test: what it answers, and what the app has done. */
export const phone = {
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
  permission: async () => phone.permission,
  async requestPermission() {
    if (phone.permission === 'undetermined') phone.permission = phone.answer;
    return phone.permission;
  },
  pushToken: async () => phone.pushToken,
  presentWith() {},
  async setChannel() {},
  post: async (notification) => void phone.posted.set(notification.id, notification),
  dismiss: async (id) => void phone.posted.delete(id),
  dismissAll: async () => phone.posted.clear(),
  async setBadge(count) {
    phone.badge = count;
  },
  lastTap: async () => phone.lastTap,
  async forgetLastTap() {
    phone.lastTap = null;
  },
  onTap(listener) {
    phone.tapListeners.add(listener);
    return () => phone.tapListeners.delete(listener);
  },
  onReceived(listener) {
    phone.receivedListeners.add(listener);
    return () => phone.receivedListeners.delete(listener);
  },
} satisfies Notifications;

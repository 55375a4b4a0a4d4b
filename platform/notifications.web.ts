import type { Notifications } from './notifications.types';

// There are no push notifications in a browser. The app's own notifications are shown by the browser.
const shown = new Map<string, Notification>();
const supported = () => 'Notification' in globalThis;
const permissionOf = (value: NotificationPermission) => (value === 'default' ? 'undetermined' : value);

export const notifications = {
  permission: async () => (supported() ? permissionOf(Notification.permission) : 'denied'),
  requestPermission: async () =>
    supported() ? permissionOf(await Notification.requestPermission()) : 'denied',
  pushToken: async () => null,
  presentWith() {},
  async setChannel() {},
  async post({ id, title, body, data }) {
    shown.set(id, new Notification(title, { body, data, tag: id, silent: true }));
  },
  async dismiss(id) {
    shown.get(id)?.close();
    shown.delete(id);
  },
  async dismissAll() {
    for (const notification of shown.values()) notification.close();
    shown.clear();
  },
  async setBadge(count) {
    await (count > 0 ? navigator.setAppBadge?.(count) : navigator.clearAppBadge?.());
  },
  lastTap: async () => null,
  async forgetLastTap() {},
  onTap: () => () => {},
  onReceived: () => () => {},
} satisfies Notifications;

import * as Native from 'expo-notifications';
import type { NotificationContent, Notifications, NotificationTap } from './notifications.types';

const contentOf = ({ request: { content } }: Native.Notification): NotificationContent => ({
  title: content.title,
  data: content.data ?? {},
});

const tapOf = ({ notification, actionIdentifier }: Native.NotificationResponse): NotificationTap => ({
  ...contentOf(notification),
  // The app's own notifications reuse their identifiers, so the date is needed, too.
  key: `${notification.request.identifier}:${notification.date}:${actionIdentifier}`,
});

/** Since Android 13, phones also say "denied" if the app hasn't asked yet, or may ask again. */
const permissionOf = ({ granted, canAskAgain }: Native.NotificationPermissionsStatus) =>
  granted ? 'granted' : canAskAgain ? 'undetermined' : 'denied';

let badge: number | undefined;

export const notifications = {
  permission: async () => permissionOf(await Native.getPermissionsAsync()),
  requestPermission: async () => permissionOf(await Native.requestPermissionsAsync()),
  async pushToken() {
    const { data } = await Native.getDevicePushTokenAsync();
    return typeof data === 'string' && data ? data : null;
  },
  presentWith: (rule) =>
    Native.setNotificationHandler({
      async handleNotification(notification) {
        const { banner, list, sound, badge } = await rule(contentOf(notification));
        return {
          shouldShowBanner: banner,
          shouldShowList: list,
          shouldPlaySound: sound,
          shouldSetBadge: badge,
        };
      },
    }),
  async setChannel({ id, importance, sound, ...channel }) {
    await Native.setNotificationChannelAsync(id, {
      ...channel,
      // Leaves out "default": the library would look for a sound file of that name, and print a warning.
      ...(sound === null && { sound }),
      importance: Native.AndroidImportance[importance === 'high' ? 'HIGH' : 'LOW'],
    });
  },
  async post({ id, channelId, title, body, data, ongoing }) {
    await Native.scheduleNotificationAsync({
      identifier: id,
      content: {
        title,
        body,
        data,
        sound: false,
        priority: Native.AndroidNotificationPriority.LOW,
        sticky: ongoing,
        autoDismiss: !ongoing,
      },
      trigger: { channelId },
    });
  },
  dismiss: (id) => Native.dismissNotificationAsync(id),
  dismissAll: () => Native.dismissAllNotificationsAsync(),
  async setBadge(count) {
    // On Android, setting the badge to 0 removes all notifications, even that of a running download. So the
    // badge is set only when it changes.
    if (count === badge) return;
    badge = count;
    await Native.setBadgeCountAsync(count);
  },
  async lastTap() {
    const response = Native.getLastNotificationResponse();
    return response ? tapOf(response) : null;
  },
  forgetLastTap: async () => Native.clearLastNotificationResponse(),
  onTap(listener) {
    const subscription = Native.addNotificationResponseReceivedListener((response) =>
      listener(tapOf(response)),
    );
    return () => subscription.remove();
  },
  onReceived(listener) {
    const subscription = Native.addNotificationReceivedListener((notification) =>
      listener(contentOf(notification)),
    );
    return () => subscription.remove();
  },
} satisfies Notifications;

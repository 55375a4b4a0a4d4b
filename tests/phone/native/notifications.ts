import type { Launch } from './device';
import type { Permissions } from './permissions';

export const responseTo = (data: Record<string, unknown>) => ({
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
  notification: {
    date: Date.now(),
    request: {
      identifier: 'tapped',
      trigger: { type: 'push' },
      content: { title: 'Scarrowden', body: '', data },
    },
  },
});

export function createNotifications({ tapped }: Launch, permissions: Permissions) {
  let lastResponse = tapped ? responseTo(tapped) : null;

  /** Since Android 13, the status is "denied" even if the phone hasn't asked the user yet. */
  const withStatus = ({ status, ...permission }: ReturnType<Permissions['read']>) => ({
    ...permission,
    status: status === 'granted' ? 'granted' : 'denied',
  });

  return {
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => withStatus(permissions.read('notifications')),
      requestPermissionsAsync: async () => withStatus(permissions.ask('notifications')),
    },
    ExpoPushTokenManager: { getDevicePushTokenAsync: async () => 'token-of-this-phone' },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => lastResponse,
      clearLastNotificationResponse() {
        lastResponse = null;
      },
    },
  };
}

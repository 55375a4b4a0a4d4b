import { actorName, kindOf, kindOfType, type NotificationKind } from './kinds';
import type { AppNotification } from './record';

export interface NotificationPresentation {
  name: string;
  /** The sentence under the name. */
  action: string;
  /** True for news from the service itself, which has an icon instead of a person's picture. */
  system: boolean;
}

export const getNotifStyle = (type: string): Pick<NotificationKind, 'colour' | 'icon'> => kindOfType(type);

export function getNotificationPresentation(notification: AppNotification): NotificationPresentation {
  const { title, words } = kindOf(notification);
  return {
    name: title ?? actorName(notification),
    action: words(notification),
    system: title !== undefined,
  };
}

/** The route that a notification in the list opens, or null if it can't be opened. */
export function notificationRoute(notification: AppNotification): string | null {
  for (const page of kindOf(notification).opens) {
    const route = page(notification);
    if (route) return route;
  }
  return null;
}

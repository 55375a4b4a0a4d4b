export interface NotificationContent {
  title: string | null;
  data: Record<string, unknown>;
}

export interface NotificationTap extends NotificationContent {
  /** Identifies a tap, which the phone may report more than once. */
  key: string;
}

export interface NotificationPresentation {
  banner: boolean;
  list: boolean;
  sound: boolean;
  badge: boolean;
}

export interface NotificationChannel {
  id: string;
  name: string;
  importance: 'high' | 'low';
  vibrationPattern?: number[];
  lightColor?: string;
  sound?: 'default' | null;
}

export interface LocalNotification {
  /** A notification with the same id replaces the one shown. */
  id: string;
  channelId: string;
  title: string;
  body: string;
  data: Record<string, unknown>;
  /** Can't be swiped away, and stays when tapped. */
  ongoing: boolean;
}

export type NotificationPermission = 'granted' | 'denied' | 'undetermined';

export interface Notifications {
  permission(): Promise<NotificationPermission>;
  requestPermission(): Promise<NotificationPermission>;
  /** The phone's push token, or null if it has none. */
  pushToken(): Promise<string | null>;
  /** Sets a rule for how notifications are shown that arrive while the app is in front. */
  presentWith(rule: (content: NotificationContent) => Promise<NotificationPresentation>): void;
  setChannel(channel: NotificationChannel): Promise<void>;
  post(notification: LocalNotification): Promise<void>;
  dismiss(id: string): Promise<void>;
  dismissAll(): Promise<void>;
  setBadge(count: number): Promise<void>;
  lastTap(): Promise<NotificationTap | null>;
  forgetLastTap(): Promise<void>;
  /** `onTap` and `onReceived` return a function that ends the subscription. */
  onTap(listener: (tap: NotificationTap) => void): () => void;
  onReceived(listener: (content: NotificationContent) => void): () => void;
}

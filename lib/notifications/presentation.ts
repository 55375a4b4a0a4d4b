import type { AppNotification } from './record';

export interface NotificationPresentation {
  name: string;
  /** The sentence under the name. */
  action: string;
  /** News of the service itself, which has no face. */
  system: boolean;
}

export type NotificationIcon =
  'heart' | 'comment' | 'bookmark' | 'personPlus' | 'personCheck' | 'people' | 'upload' | 'bell';

interface NotificationStyle {
  colour: string;
  icon: NotificationIcon;
}

const STYLES = new Map<string, NotificationStyle>([
  ['activity_like', { colour: '#f43f5e', icon: 'heart' }],
  ['activity_comment', { colour: '#94a3b8', icon: 'comment' }],
  ['activity_save', { colour: '#a78bfa', icon: 'bookmark' }],
  ['follow_request', { colour: '#a7c39c', icon: 'personPlus' }],
  ['follow_accepted', { colour: '#10b981', icon: 'personCheck' }],
  ['new_follower', { colour: '#10b981', icon: 'personPlus' }],
  ['participant_request', { colour: '#a7c39c', icon: 'people' }],
  ['participant_accepted', { colour: '#a7c39c', icon: 'people' }],
  ['import_complete', { colour: '#a7c39c', icon: 'upload' }],
  ['activity_complete', { colour: '#a7c39c', icon: 'upload' }],
]);

export const getNotifStyle = (type: string): NotificationStyle =>
  STYLES.get(type) ?? { colour: '#94a3b8', icon: 'bell' };

/** An import of several activities, told by its type or by what it says. */
export function isBatchImportNotification({ type, message }: AppNotification): boolean {
  if (type === 'import_complete') return true;
  const speaksOfSeveral = /(?:[2-9]|\b\d{2,})\s+activities\b/i.test(message);
  return type === 'activity_complete' && speaksOfSeveral && /\bimport\b/i.test(message);
}

export const actorName = ({ actor }: AppNotification) => actor?.profile?.name ?? actor?.name ?? 'Someone';

/** The service repeats the type where it has nothing to say. */
function usefulMessage({ type, message }: AppNotification, fallback: string) {
  const text = message.trim();
  if (!text || text === type) return fallback;
  return text.replace(/^1 activity are\b/i, '1 activity is');
}

function actionWithoutRepeatedActor(action: string, name: string) {
  const isRepeated = name && action.toLowerCase().startsWith(`${name.toLowerCase()} `);
  return isRepeated ? action.slice(name.length).trimStart() : action;
}

/** What somebody did, followed by the activity's name where it has one. */
const DEEDS = new Map<string, [withName: string, without: string]>([
  ['activity_like', ['liked', 'liked your activity']],
  ['activity_save', ['saved', 'saved your activity']],
  ['participant_request', ['invited you to', 'invited you to an activity']],
  ['participant_accepted', ['joined', 'joined your activity']],
  ['companion_tagged', ['tagged you as a companion on', 'tagged you as a companion']],
]);

const SENTENCES = new Map([
  ['follow_request', 'wants to follow you'],
  ['follow_accepted', 'accepted your follow request'],
  ['new_follower', 'followed you'],
  ['journal_tag', 'mentioned you in a journal entry'],
]);

function actionOf(notification: AppNotification, name: string): string {
  const { type, activityName } = notification;
  const label = activityName && `“${activityName}”`;
  if (type.startsWith('forum_')) {
    const news = usefulMessage(notification, 'sent you a Mountain Forum update');
    return actionWithoutRepeatedActor(news, name.trim());
  }
  if (type === 'activity_comment') {
    const comment = usefulMessage(notification, 'commented on your activity');
    return label ? `${comment} on ${label}` : comment;
  }
  const deed = DEEDS.get(type);
  if (deed) return label ? `${deed[0]} ${label}` : deed[1];
  return SENTENCES.get(type) ?? usefulMessage(notification, type || 'New notification');
}

export function getNotificationPresentation(notification: AppNotification): NotificationPresentation {
  if (isBatchImportNotification(notification)) {
    const action = usefulMessage(notification, 'Your activities are ready to review');
    return { name: 'Import complete', action, system: true };
  }
  if (notification.type === 'activity_complete') {
    const action = usefulMessage(notification, 'Your activity is ready to review');
    return { name: 'Activity ready', action, system: true };
  }
  const name = actorName(notification);
  return { name, action: actionOf(notification, name), system: false };
}

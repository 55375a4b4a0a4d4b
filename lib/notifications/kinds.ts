import {
  activityDetailDestination,
  forumPostDestination,
  importBatchDestination,
  normaliseScarrowdenDestination,
} from './destinations';
import type { AppNotification } from './record';

export type NotificationIcon =
  'heart' | 'comment' | 'bookmark' | 'personPlus' | 'personCheck' | 'people' | 'upload' | 'bell';

type Words = (notification: AppNotification) => string;
type Page = (notification: AppNotification) => string | null;

/** How the list of notifications shows one kind of notification, and what a tap opens. */
export interface NotificationKind {
  colour: string;
  icon: NotificationIcon;
  /** Shown instead of a person's name, for news from the service itself. */
  title?: string;
  /** The sentence under the name. */
  words: Words;
  /** A tap opens the first page that isn't null. If all are null, the notification can't be opened. */
  opens: Page[];
}

export const actorName = ({ actor }: AppNotification) => actor?.profile?.name ?? actor?.name ?? 'Someone';

const says =
  (sentence: string): Words =>
  () =>
    sentence;

/** Describes what somebody did, followed by the activity's name if it has one. */
const did =
  (withName: string, without: string): Words =>
  ({ activityName }) =>
    activityName ? `${withName} “${activityName}”` : without;

/** The service's own text. If it only repeats the type, the fallback is used instead. */
const usefulMessage =
  (fallback: string): Words =>
  ({ type, message: sent }) => {
    const text = sent.trim();
    if (!text || text === type) return fallback;
    return text.replace(/^1 activity are\b/i, '1 activity is');
  };

const comment: Words = (notification) => {
  const text = usefulMessage('commented on your activity')(notification);
  return did(`${text} on`, text)(notification);
};

/** The service's text begins with the person's name, which the list already shows above. It is removed. */
const forumNews: Words = (notification) => {
  const news = usefulMessage('sent you a Mountain Forum update')(notification);
  const name = actorName(notification).trim();
  const isRepeated = name && news.toLowerCase().startsWith(`${name.toLowerCase()} `);
  return isRepeated ? news.slice(name.length).trimStart() : news;
};

const activity: Page = ({ routeId, activityId }) => activityDetailDestination(routeId ?? activityId);
const comments: Page = ({ routeId, activityId, commentId }) =>
  activityDetailDestination(routeId ?? activityId, { openComments: true, commentId });
/** An invited walker can open the activity only after joining it. */
const joinedActivity: Page = (notification) =>
  notification.participant?.status === 'accepted' ? activity(notification) : null;
const walker: Page = ({ actor }) => (actor?.id ? `/profile/${actor.id}` : null);
/** A follow request opens the walker's profile only after the user has answered it. */
const answeredWalker: Page = (notification) =>
  notification.follow?.status === 'pending' ? null : walker(notification);
const forumPost: Page = ({ forum }) => forum && forumPostDestination(forum.postId, forum.replyId);
const imported: Page = ({ id }) => importBatchDestination(id);
const link: Page = ({ link, url, screen }) => normaliseScarrowdenDestination(link || url || screen);

const SAGE = '#a7c39c';
const GREEN = '#10b981';
const GREY = '#94a3b8';

const IMPORT: NotificationKind = {
  colour: SAGE,
  icon: 'upload',
  title: 'Import complete',
  words: usefulMessage('Your activities are ready to review'),
  opens: [imported],
};

const KINDS = new Map(
  Object.entries<NotificationKind>({
    activity_like: {
      colour: '#f43f5e',
      icon: 'heart',
      words: did('liked', 'liked your activity'),
      opens: [activity, link],
    },
    activity_comment: { colour: GREY, icon: 'comment', words: comment, opens: [comments, link] },
    activity_save: {
      colour: '#a78bfa',
      icon: 'bookmark',
      words: did('saved', 'saved your activity'),
      opens: [activity, link],
    },
    follow_request: {
      colour: SAGE,
      icon: 'personPlus',
      words: says('wants to follow you'),
      opens: [activity, answeredWalker, link],
    },
    follow_accepted: {
      colour: GREEN,
      icon: 'personCheck',
      words: says('accepted your follow request'),
      opens: [activity, walker, link],
    },
    new_follower: {
      colour: GREEN,
      icon: 'personPlus',
      words: says('followed you'),
      opens: [activity, walker, link],
    },
    participant_request: {
      colour: SAGE,
      icon: 'people',
      words: did('invited you to', 'invited you to an activity'),
      opens: [joinedActivity],
    },
    participant_accepted: {
      colour: SAGE,
      icon: 'people',
      words: did('joined', 'joined your activity'),
      opens: [activity, link],
    },
    companion_tagged: {
      colour: GREY,
      icon: 'bell',
      words: did('tagged you as a companion on', 'tagged you as a companion'),
      opens: [activity, link],
    },
    journal_tag: {
      colour: GREY,
      icon: 'bell',
      words: says('mentioned you in a journal entry'),
      opens: [activity, link],
    },
    import_complete: IMPORT,
    activity_complete: {
      colour: SAGE,
      icon: 'upload',
      title: 'Activity ready',
      words: usefulMessage('Your activity is ready to review'),
      opens: [activity, link],
    },
  }),
);

const FORUM: NotificationKind = {
  colour: GREY,
  icon: 'bell',
  words: forumNews,
  opens: [forumPost, activity, link],
};

/** For kinds that this version of the app doesn't know. It shows the service's own text. */
const UNKNOWN: NotificationKind = {
  colour: GREY,
  icon: 'bell',
  words: (notification) => usefulMessage(notification.type || 'New notification')(notification),
  opens: [activity, link],
};

export const kindOfType = (type: string): NotificationKind =>
  KINDS.get(type) ?? (type.startsWith('forum_') ? FORUM : UNKNOWN);

/** Whether the notification is about an import of several activities. Its type or its text tells. */
export function isBatchImportNotification({ type, message }: AppNotification): boolean {
  if (type === 'import_complete') return true;
  const speaksOfSeveral = /(?:[2-9]|\b\d{2,})\s+activities\b/i.test(message);
  return type === 'activity_complete' && speaksOfSeveral && /\bimport\b/i.test(message);
}

export const kindOf = (notification: AppNotification): NotificationKind =>
  isBatchImportNotification(notification) ? IMPORT : kindOfType(notification.type);

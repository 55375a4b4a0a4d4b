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

/** All that the list of notifications knows of one kind. */
export interface NotificationKind {
  colour: string;
  icon: NotificationIcon;
  /** In the place of a name: news of the service itself, which has no face. */
  title?: string;
  /** The sentence under the name. */
  words: Words;
  /** It opens the first of these pages that there is, and stays closed without one. */
  opens: Page[];
}

export const actorName = ({ actor }: AppNotification) => actor?.profile?.name ?? actor?.name ?? 'Someone';

const says =
  (sentence: string): Words =>
  () =>
    sentence;

/** What somebody did, followed by the activity's name where it has one. */
const did =
  (withName: string, without: string): Words =>
  ({ activityName }) =>
    activityName ? `${withName} “${activityName}”` : without;

/** The service's own sentence. It repeats the type where it has nothing to say. */
const message =
  (fallback: string): Words =>
  ({ type, message: sent }) => {
    const text = sent.trim();
    if (!text || text === type) return fallback;
    return text.replace(/^1 activity are\b/i, '1 activity is');
  };

const comment: Words = (notification) => {
  const text = message('commented on your activity')(notification);
  return did(`${text} on`, text)(notification);
};

/** Forum news begins with a name that stands above it already. */
const forumNews: Words = (notification) => {
  const news = message('sent you a Mountain Forum update')(notification);
  const name = actorName(notification).trim();
  const isRepeated = name && news.toLowerCase().startsWith(`${name.toLowerCase()} `);
  return isRepeated ? news.slice(name.length).trimStart() : news;
};

const activity: Page = ({ routeId, activityId }) => activityDetailDestination(routeId ?? activityId);
const comments: Page = ({ routeId, activityId, commentId }) =>
  activityDetailDestination(routeId ?? activityId, { openComments: true, commentId });
/** Others see a shared activity once they have joined it. */
const joinedActivity: Page = (notification) =>
  notification.participant?.status === 'accepted' ? activity(notification) : null;
const walker: Page = ({ actor }) => (actor?.id ? `/profile/${actor.id}` : null);
/** A request is answered first. */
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
  words: message('Your activities are ready to review'),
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
      words: message('Your activity is ready to review'),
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

/** A kind that a newer service tells of has the service's words. */
const UNKNOWN: NotificationKind = {
  colour: GREY,
  icon: 'bell',
  words: (notification) => message(notification.type || 'New notification')(notification),
  opens: [activity, link],
};

export const kindOfType = (type: string): NotificationKind =>
  KINDS.get(type) ?? (type.startsWith('forum_') ? FORUM : UNKNOWN);

/** An import of several activities, told by its type or by what it says. */
export function isBatchImportNotification({ type, message }: AppNotification): boolean {
  if (type === 'import_complete') return true;
  const speaksOfSeveral = /(?:[2-9]|\b\d{2,})\s+activities\b/i.test(message);
  return type === 'activity_complete' && speaksOfSeveral && /\bimport\b/i.test(message);
}

export const kindOf = (notification: AppNotification): NotificationKind =>
  isBatchImportNotification(notification) ? IMPORT : kindOfType(notification.type);

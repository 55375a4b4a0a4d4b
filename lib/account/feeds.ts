import { createCardCache } from '@/lib/activities/cardCache';
import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { isJournalActivity } from '@/lib/activities/labels';
import { asObject, boundedObjectArray } from '@/lib/api/read';
import { activityAdded, activityEdits } from '@/lib/changes/activityEdits';
import { profileChanged } from '@/lib/changes/profileChanged';
import { blocksChanged } from '@/lib/community/memberBlocked';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { currentSession } from '@/lib/session/currentSession';
import { createPages } from '@/lib/ui/pages';

const PAGE_SIZE = 30;

const kept = createCardCache('trails', PAGE_SIZE);

interface Feed {
  path: string;
  /** Filters the reply. An older service ignores `kind` and sends everything. */
  keeps?: (activity: ActivityCardItem) => boolean;
  /** A tap on any card can change this feed, so it loads again whenever it is shown. */
  isChosen?: boolean;
  /** The phone keeps its first page for use without signal. */
  isKept?: boolean;
}

const FEEDS = {
  all: { path: '/account/feed?kind=all&', isKept: true },
  activities: {
    path: '/account/feed?kind=activities&',
    keeps: (activity) => !isJournalActivity(activity),
  },
  journals: { path: '/account/feed?kind=journals&', keeps: isJournalActivity },
  group: { path: '/account/group-activities?' },
  highlights: { path: '/account/highlights?', isChosen: true },
  saved: { path: '/account/saved?', isChosen: true },
} satisfies Record<string, Feed>;

export type AccountFeedKind = keyof typeof FEEDS;

/** The signed-in user. An activity without a user is their own. */
async function self() {
  const session = await currentSession();
  return session && { id: session.userId, name: session.name, image: session.image };
}

/** Lets feeds share one object for the same activity, as long as its data is the same in each. */
function createPool() {
  const known = new Map<string, ActivityCardItem>();
  return (activity: ActivityCardItem): ActivityCardItem => {
    const before = known.get(activity.id);
    if (before && JSON.stringify(before) === JSON.stringify(activity)) return before;
    known.set(activity.id, activity);
    return activity;
  };
}

/**
 * The feeds of the user's own trails. Each is created when it is first needed. Likes, saves, edits and
 * removals show in all of them.
 */
export function createAccountFeeds() {
  const feeds = new Map<AccountFeedKind, AccountFeed>();
  const share = createPool();
  return (kind: AccountFeedKind): AccountFeed => {
    const feed = feeds.get(kind) ?? createAccountFeed(kind, share);
    feeds.set(kind, feed);
    return feed;
  };
}

export type AccountFeed = ReturnType<typeof createAccountFeed>;

function createAccountFeed(kind: AccountFeedKind, share: ReturnType<typeof createPool>) {
  const { path, keeps = () => true, isChosen = false, isKept = false }: Feed = FEEDS[kind];
  return createPages<ActivityCardItem>({
    pageSize: PAGE_SIZE,
    edits: activityEdits,
    // Cards also show the user's name and picture, so a changed profile makes them outdated.
    outdatedBy: [activityAdded, blocksChanged, profileChanged],
    reloadOnFocus: () => isChosen,
    saved: async () => (isKept ? kept.read(await self()) : null),
    async load(page, signal) {
      const reply = asObject(await fetchJsonAsUser(`${path}page=${page}&limit=${PAGE_SIZE}`, { signal }));
      const cards = reply.routes ?? reply.posts;
      if (isKept && page === 1) kept.keep(cards);
      const activities = normaliseActivityCardItems(cards, PAGE_SIZE, await self());
      return {
        items: activities.filter(keeps).map(share),
        nextPage: asObject(reply.pagination).hasMore === true ? page + 1 : null,
      };
    },
  });
}

/** All of the user's activities in one request. Leaves out planned routes, which the reply contains, too. */
export const createRecentTrails = () =>
  createPages<ActivityCardItem>({
    edits: activityEdits,
    outdatedBy: [activityAdded],
    async load(_, signal) {
      const { routes, activities } = asObject(await fetchJsonAsUser('/account/feed', { signal }));
      const walked = boundedObjectArray(routes ?? activities).filter(({ completed }) => completed !== false);
      return {
        items: normaliseActivityCardItems(walked, undefined, await self()),
        nextPage: null,
      };
    },
  });

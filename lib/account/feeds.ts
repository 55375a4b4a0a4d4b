import { activityAdded, activityEdits } from '@/lib/activities/activityEdits';
import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { isJournalActivity } from '@/lib/activities/labels';
import { asObject } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { currentSession } from '@/lib/session/currentSession';
import { createPages } from '@/lib/ui/pages';

const PAGE_SIZE = 30;

interface Feed {
  path: string;
  /** The service is asked for a kind; an older one answers with all. */
  keeps?: (activity: ActivityCardItem) => boolean;
  /** A tap on any card may add to it or take away from it. */
  isChosen?: boolean;
}

const FEEDS = {
  all: { path: '/account/feed?kind=all&' },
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

/** An activity that names nobody is the user's own. */
async function self() {
  const session = await currentSession();
  return session && { id: session.userId, name: session.name, image: session.image };
}

/** One of the lists of the user's own trails. What is liked, saved, edited or binned in one shows in all. */
export function createAccountFeed(kind: AccountFeedKind) {
  const { path, keeps = () => true, isChosen = false }: Feed = FEEDS[kind];
  return createPages<ActivityCardItem>({
    size: PAGE_SIZE,
    edits: activityEdits,
    outdatedBy: [activityAdded],
    renews: () => isChosen,
    async load(page, signal) {
      const reply = asObject(await askAsUser(`${path}page=${page}&limit=${PAGE_SIZE}`, { signal }));
      const activities = normaliseActivityCardItems(reply.routes ?? reply.posts, PAGE_SIZE, await self());
      return {
        items: activities.filter(keeps),
        nextPage: asObject(reply.pagination).hasMore === true ? page + 1 : null,
      };
    },
  });
}

/** All of the user's activities at once, as far as the service sends them. */
export const createRecentTrails = () =>
  createPages<ActivityCardItem>({
    edits: activityEdits,
    outdatedBy: [activityAdded],
    async load(_, signal) {
      const { routes, activities } = asObject(await askAsUser('/account/feed', { signal }));
      return {
        items: normaliseActivityCardItems(routes ?? activities, undefined, await self()),
        nextPage: null,
      };
    },
  });

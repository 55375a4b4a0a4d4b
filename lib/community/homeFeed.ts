import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { createKeptCards } from '@/lib/activities/keptCards';
import { asObject, isObject, type JsonObject } from '@/lib/api/read';
import { activityEdits } from '@/lib/changes/activityEdits';
import { followsChanged } from '@/lib/changes/followsChanged';
import { askAsUser, requestAsUser } from '@/lib/session/asUser';
import { createPages } from '@/lib/ui/pages';
import { network } from '@/platform/network';
import { blocksChanged } from './memberBlocked';

const PAGE_SIZE = 30;
const MOST_CARDS = 5000;

const kept = createKeptCards('feed', PAGE_SIZE);

/** What a link asks the feed to show. */
export interface FeedTarget {
  activityId: string;
  commentId: string;
  openComments: boolean;
  /** The link itself: another one to the same activity asks anew. */
  key: string;
}

const listIn = (reply: JsonObject, keys: string[]) =>
  keys.map((key) => reply[key]).find((value) => Array.isArray(value));

let reconnects = 0;
network.subscribe((isOnline) => {
  if (isOnline) reconnects += 1;
});

/** What the walkers have done whom the user follows. */
export function createHomeFeed() {
  let target: string | null = null;
  let reconnectsSeen = reconnects;

  /** One that no longer exists, or that the user may not see, is left out. */
  async function loadTarget(id: string, signal: AbortSignal): Promise<ActivityCardItem[]> {
    const options = { signal, throwOnHttpError: false };
    const reply = await requestAsUser(`/activity/${encodeURIComponent(id)}`, options);
    if (!reply.ok) return [];
    const body = asObject(await reply.json());
    return normaliseActivityCardItems([isObject(body.activity) ? body.activity : body]);
  }

  const list = createPages<ActivityCardItem>({
    size: PAGE_SIZE,
    most: MOST_CARDS,
    edits: activityEdits,
    retries: 'always',
    // The kept page is renewed with it: the next start shows nothing of somebody who has been blocked.
    outdatedBy: [followsChanged, blocksChanged],
    // The signal went and came back while another screen was in front.
    renews: () => reconnects !== reconnectsSeen,
    saved: () => kept.read(),
    async load(page, signal) {
      const asked = reconnects;
      const reply = asObject(await askAsUser(`/feed/following?page=${page}&limit=${PAGE_SIZE}`, { signal }));
      const posts = listIn(reply, ['posts', 'feed', 'routes']);
      let items = normaliseActivityCardItems(posts, PAGE_SIZE);
      const wanted = page === 1 ? target : null;
      if (wanted && !items.some(({ id }) => id === wanted)) {
        items = [...(await loadTarget(wanted, signal)), ...items];
      }
      if (page === 1) {
        reconnectsSeen = asked;
        kept.keep(posts);
      }
      const hasMore = asObject(reply.pagination).hasMore === true;
      return { items, nextPage: hasMore ? page + 1 : null };
    },
  });

  const isListed = (activityId: string) =>
    list.store.getState().value?.items.some(({ id }) => id === activityId) === true;

  const pages: typeof list = {
    ...list,
    run(asking) {
      // A pull leaves a card where the service has it. Until then it stays: somebody may be writing to it.
      if (asking === 'pull' && target && isListed(target)) target = null;
      return list.run(asking);
    },
  };

  return {
    pages,
    /** Brings the activity into the feed, on top when it isn't among the first. */
    show(activityId: string) {
      target = activityId;
      if (!isListed(activityId)) void list.run('quiet');
    },
  };
}

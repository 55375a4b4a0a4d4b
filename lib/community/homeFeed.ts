import { createCardCache } from '@/lib/activities/cardCache';
import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { asObject, isObject, type JsonObject } from '@/lib/api/read';
import { activityEdits } from '@/lib/changes/activityEdits';
import { followsChanged } from '@/lib/changes/followsChanged';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { createPages } from '@/lib/ui/pages';
import { network } from '@/platform/network';
import { blocksChanged } from './memberBlocked';

const PAGE_SIZE = 30;
const MAX_CARDS = 5000;

const kept = createCardCache('feed', PAGE_SIZE);

/** The activity that a link asks the feed to show. */
export interface FeedTarget {
  activityId: string;
  commentId: string;
  openComments: boolean;
  /** Differs for each link, so that a second link to the same activity shows it again. */
  key: string;
}

const listIn = (reply: JsonObject, keys: string[]) =>
  keys.map((key) => reply[key]).find((value) => Array.isArray(value));

let reconnects = 0;
network.subscribe((isOnline) => {
  if (isOnline) reconnects += 1;
});

/** The feed with the activities of the walkers whom the user follows. */
export function createHomeFeed() {
  let target: string | null = null;
  let reconnectsSeen = reconnects;

  const listed = (activityId: string) =>
    list.store.getState().value?.items.filter(({ id }) => id === activityId) ?? [];

  /**
   * Loads the linked activity. An empty list if it no longer exists or the user may not see it. If the service
   * fails, the one that is already in the feed stays: the user may be writing a comment on it.
   */
  async function loadTarget(id: string, signal: AbortSignal): Promise<ActivityCardItem[]> {
    const options = { signal, throwOnHttpError: false };
    const reply = await requestAsUser(`/activity/${encodeURIComponent(id)}`, options);
    if (!reply.ok) return reply.status >= 500 ? listed(id) : [];
    const body = asObject(await reply.json());
    return normaliseActivityCardItems([isObject(body.activity) ? body.activity : body]);
  }

  const list = createPages<ActivityCardItem>({
    pageSize: PAGE_SIZE,
    max: MAX_CARDS,
    edits: activityEdits,
    retries: 'always',
    // Reloading also replaces the first page that is saved on the phone. So the next start shows nothing by a
    // member who has been blocked.
    outdatedBy: [followsChanged, blocksChanged],
    // The connection was lost and came back while another screen was in front.
    reloadOnFocus: () => reconnects !== reconnectsSeen,
    saved: () => kept.read(),
    async load(page, signal) {
      const asked = reconnects;
      const reply = asObject(
        await fetchJsonAsUser(`/feed/following?page=${page}&limit=${PAGE_SIZE}`, { signal }),
      );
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

  const pages: typeof list = {
    ...list,
    run(kind) {
      // After the user pulls to refresh, the linked activity is only where the service lists it. Until then
      // it stays on top, because the user may be writing a comment on it.
      if (kind === 'pull' && target && listed(target).length > 0) target = null;
      return list.run(kind);
    },
  };

  return {
    pages,
    /** Shows the activity in the feed. If it isn't on the first page, it is added at the top. */
    show(activityId: string) {
      target = activityId;
      if (listed(activityId).length === 0) void list.run('quiet');
    },
  };
}

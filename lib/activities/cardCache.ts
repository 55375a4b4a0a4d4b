import { boundedObjectArray, type JsonObject } from '@/lib/api/read';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { createAccountFiles } from '@/lib/storage/accountFiles';
import type { ListItem } from '@/lib/ui/edits';
import { type ActivityCardItem, normaliseActivityCardItems } from './cardItem';

const FIRST_PAGE = 'first-page.json';

const withoutGone = (cards: unknown, edits = activityEdits.store.getState()) =>
  boundedObjectArray(cards).filter(({ id }) => activityEdits.exists(String(id), edits));

/** Keeps the first page of a list on the phone, for a start without signal or on a slow connection. */
export function createCardCache(folder: string, max: number) {
  const files = createAccountFiles({ folder, version: 1, maxBytes: 4_000_000 });
  // Otherwise a removed activity would be back at the next start without signal.
  activityEdits.removed.subscribe(() => {
    const edits = activityEdits.store.getState();
    void files.update(FIRST_PAGE, (kept) => kept && { posts: withoutGone(kept.posts, edits) });
  });
  activityChanged.subscribe((id) => {
    // Apply only the edits of this activity. For others, the service may have sent newer values since.
    const edits = { [id]: activityEdits.store.getState()[id] };
    void files.update(FIRST_PAGE, (kept) => {
      const cards = boundedObjectArray(kept?.posts) as (JsonObject & ListItem)[];
      return kept && { posts: activityEdits.apply(cards, edits) };
    });
  });
  return {
    keep: (cards: unknown) => void files.write(FIRST_PAGE, { posts: withoutGone(cards) }),
    /** The kept cards as a page, or null when there are none. Cards without a user get the given member. */
    async read(member?: unknown): Promise<{ items: ActivityCardItem[]; nextPage: null } | null> {
      const items = normaliseActivityCardItems((await files.read(FIRST_PAGE))?.posts, max, member);
      return items.length > 0 ? { items, nextPage: null } : null;
    },
  };
}

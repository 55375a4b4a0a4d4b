import { boundedObjectArray, type JsonObject } from '@/lib/api/read';
import { activityChanged, activityEdits } from '@/lib/changes/activityEdits';
import { createAccountFiles } from '@/lib/storage/accountFiles';
import type { Listed } from '@/lib/ui/edits';
import { type ActivityCardItem, normaliseActivityCardItems } from './cardItem';

const FIRST_PAGE = 'first-page.json';

const withoutGone = (cards: unknown, edits = activityEdits.store.getState()) =>
  boundedObjectArray(cards).filter(({ id }) => activityEdits.stays(String(id), edits));

/** The first cards of a list as the service has sent them, for a start on a hill or on a slow line. */
export function createKeptCards(folder: string, most: number) {
  const files = createAccountFiles({ folder, version: 1, maxBytes: 4_000_000 });
  // Without signal it would be back tomorrow.
  activityEdits.removed.subscribe(() => {
    const edits = activityEdits.store.getState();
    void files.update(FIRST_PAGE, (kept) => kept && { posts: withoutGone(kept.posts, edits) });
  });
  activityChanged.subscribe((id) => {
    // Of others the service may have said something newer since.
    const edits = { [id]: activityEdits.store.getState()[id] };
    void files.update(FIRST_PAGE, (kept) => {
      const cards = boundedObjectArray(kept?.posts) as (JsonObject & Listed)[];
      return kept && { posts: activityEdits.apply(cards, edits) };
    });
  });
  return {
    keep: (cards: unknown) => void files.write(FIRST_PAGE, { posts: withoutGone(cards) }),
    /** As a page of the list; null when there are none. An activity that names nobody is the given member's. */
    async read(member?: unknown): Promise<{ items: ActivityCardItem[]; nextPage: null } | null> {
      const items = normaliseActivityCardItems((await files.read(FIRST_PAGE))?.posts, most, member);
      return items.length > 0 ? { items, nextPage: null } : null;
    },
  };
}

import { type Edits, type ListItem, NO_EDITS } from './edits';
import { createLoad, type LoadOptions } from './load';

export interface Page<Item, About = unknown> {
  items: Item[];
  /** The number of the next page; null after the last one. */
  nextPage: number | null;
  /** What the newest page says about the whole list, such as a count. */
  about?: About;
}

interface Options<Item extends ListItem, About> extends LoadOptions<Page<Item, About>> {
  /** Pages are numbered from 1. */
  load: (page: number, signal: AbortSignal) => Promise<Page<Item, About>>;
  /**
   * The number of records in a full page. Needed if a removal on the service moves all later records up: the
   * next page number must then be worked out again.
   */
  pageSize?: number;
  /** The user's own changes to these records, shared by all lists that show them. */
  edits?: Edits<never>;
  /** The list stops growing at this many records. */
  max?: number;
  /** Reloads all pages and not only the first. For lists where a change can remove records anywhere. */
  reloadsAllPages?: boolean;
}

const EMPTY = { items: [], nextPage: 1 };

/** Stops after this many pages without a new record, in case a faulty service always sends the same page. */
const MAX_PAGES_WITHOUT_NEW_ITEMS = 10;

/** A reload leaves the records after this many pages as they are. Otherwise one change could cause hundreds of requests. */
const MAX_RELOADED_PAGES = 20;

/** A list that the service sends in numbered pages. A record that comes twice is listed only once. */
export function createPages<Item extends ListItem, About = unknown>(options: Options<Item, About>) {
  const { load, pageSize, edits = NO_EDITS, max = 5000, reloadsAllPages = false, ...others } = options;

  /**
   * Adds the next page that has new records. Pages without any are skipped, because the list on the screen
   * asks for more only after its height has changed.
   */
  async function add(
    before: Page<Item, About>,
    signal: AbortSignal,
    pagesWithoutNewItems = 0,
  ): Promise<Page<Item, About>> {
    const { items, nextPage } = before;
    if (!nextPage || items.length >= max) return { ...before, nextPage: null };
    const receive = edits.startLoad();
    const page = await load(nextPage, signal);
    receive(page.items);
    const all = new Map([...items, ...page.items].map((item) => [item.id, item]));
    const joined = {
      ...page,
      items: [...all.values()].slice(0, max),
      // If a faulty service names an earlier page as the next one, stop here instead of loading for ever.
      nextPage: page.nextPage && page.nextPage > nextPage ? page.nextPage : null,
    };
    if (all.size > items.length) return joined;
    return pagesWithoutNewItems < MAX_PAGES_WITHOUT_NEW_ITEMS
      ? add(joined, signal, pagesWithoutNewItems + 1)
      : { ...joined, nextPage: null };
  }

  /** The next page to load after this many records. */
  const pageAfter = (count: number, otherwise: number | null) =>
    pageSize && otherwise ? Math.floor(count / pageSize) + 1 : otherwise;

  /** Leaves out removed records, and corrects the next page: later records have moved up. */
  function withoutRemoved(page: Page<Item, About>): Page<Item, About> {
    const { items, nextPage } = page;
    const isLeft = new Set(edits.apply(items, edits.store.getState()).map(({ id }) => id));
    if (isLeft.size === items.length) return page;
    const left = items.filter(({ id }) => isLeft.has(id));
    return { ...page, items: left, nextPage: pageAfter(isLeft.size, nextPage) };
  }

  /** Replaces the top of the list and keeps the rest, so that a user who reads further down stays there. */
  function renewTop(top: Page<Item, About>, before: Page<Item, About>): Page<Item, About> {
    const isInTop = new Set(top.items.map(({ id }) => id));
    const places = new Map(before.items.map(({ id }, place) => [id, place]));
    // The last record that was there before shows where the new top ends. The ones above it may have moved up
    // from far below, such as a conversation with a new message.
    const last = top.items.findLast(({ id }) => places.has(id));
    // Without a common record, there may be a gap between the new top and the old list.
    if (!top.nextPage || !last) return top;
    const below = before.items.slice(places.get(last.id)! + 1).filter(({ id }) => !isInTop.has(id));
    if (below.length === 0) return top;
    const items = [...top.items, ...below];
    return { ...top, items, nextPage: pageAfter(items.length, before.nextPage) };
  }

  /** Loads as many records as there were before, so that a user who reads further down stays there. */
  async function renewAll(top: Page<Item, About>, before: Page<Item, About>, signal: AbortSignal) {
    let all = top;
    try {
      for (let page = 2; all.nextPage && all.items.length < before.items.length; page++) {
        if (page > MAX_RELOADED_PAGES) return renewTop(all, before);
        all = await add(all, signal);
      }
      return all;
    } catch {
      // On a weak line, keep the old records below. Trying again would mean loading all pages again.
      return renewTop(all, before);
    }
  }

  const list = createLoad<Page<Item, About>>({
    ...others,
    async load(signal, kind, before) {
      if (kind === 'more' && before) return add(withoutRemoved(before), signal);
      const top = await add(EMPTY, signal);
      if (!before || kind !== 'quiet') return top;
      return reloadsAllPages ? renewAll(top, before, signal) : renewTop(top, before);
    },
  });

  let isEndNear = false;

  /**
   * Call this when the user gets near the end of the list. The list does so at every change of height, so
   * after a failure this does nothing until the user tries again.
   */
  function loadMore() {
    const { value, isSaved, running, failed } = list.store.getState();
    isEndNear = value !== undefined && (running === 'quiet' || running === 'pull');
    if (value?.nextPage && !isSaved && !running && !failed) void list.run('more');
  }

  // The list calls `loadMore` only once for each height. If it did so during a reload, go on now.
  list.store.subscribe(({ running, failed }) => {
    if (isEndNear && !running && !failed) loadMore();
  });

  return { ...list, edits, loadMore };
}

export type Pages<Item extends ListItem, About = unknown> = ReturnType<typeof createPages<Item, About>>;

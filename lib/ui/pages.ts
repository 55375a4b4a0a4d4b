import { type Edits, type Listed, NO_EDITS } from './edits';
import { createLoad, type LoadOptions } from './load';

export interface Page<Item, About = unknown> {
  items: Item[];
  /** Null after the last one. */
  nextPage: number | null;
  /** What the newest page says of the whole list, such as a count. */
  about?: About;
}

interface Options<Item extends Listed, About> extends LoadOptions<Page<Item, About>> {
  /** Pages are numbered from 1. */
  load: (page: number, signal: AbortSignal) => Promise<Page<Item, About>>;
  /** Records in a full page, where the service counts them anew for each request: a removal moves the rest up. */
  size?: number;
  /** What the user changes in such records, shared by all lists that show them. */
  edits?: Edits<never>;
  /** No list grows beyond this. */
  most?: number;
  /** What has made it outdated may have taken records from anywhere: nothing below a new top is kept. */
  startsAfresh?: boolean;
}

const NOTHING = { items: [], nextPage: 1 };

/** A service that answers every number with the same page would be asked for ever. */
const MOST_IN_VAIN = 10;

/** A list that the service hands out in numbered pages. A record comes once, with its newest values. */
export function createPages<Item extends Listed, About = unknown>(options: Options<Item, About>) {
  const { load, size, edits = NO_EDITS, most = 5000, startsAfresh = false, ...others } = options;

  /** Goes on to the first page that adds something: the list can't tell that its end is still near. */
  async function add(before: Page<Item, About>, signal: AbortSignal, inVain = 0): Promise<Page<Item, About>> {
    const { items, nextPage } = before;
    if (!nextPage || items.length >= most) return { ...before, nextPage: null };
    const receive = edits.expect();
    const page = await load(nextPage, signal);
    receive(page.items);
    const all = new Map([...items, ...page.items].map((item) => [item.id, item]));
    const joined = {
      ...page,
      items: [...all.values()].slice(0, most),
      // A service that names an earlier page again would be asked for ever.
      nextPage: page.nextPage && page.nextPage > nextPage ? page.nextPage : null,
    };
    if (all.size > items.length) return joined;
    return inVain < MOST_IN_VAIN ? add(joined, signal, inVain + 1) : { ...joined, nextPage: null };
  }

  /** The page in which so many records end. */
  const pageAfter = (count: number, otherwise: number | null) =>
    size && otherwise ? Math.floor(count / size) + 1 : otherwise;

  /** Nothing is skipped that has moved up since records have gone. */
  function withoutRemoved(page: Page<Item, About>): Page<Item, About> {
    const { items, nextPage } = page;
    const isLeft = new Set(edits.apply(items, edits.store.getState()).map(({ id }) => id));
    if (isLeft.size === items.length) return page;
    const left = items.filter(({ id }) => isLeft.has(id));
    return { ...page, items: left, nextPage: pageAfter(isLeft.size, nextPage) };
  }

  /** Replaces the top of the list and keeps the rest, so that nobody who reads further down loses their place. */
  function renewTop(top: Page<Item, About>, before: Page<Item, About>): Page<Item, About> {
    const isInTop = new Set(top.items.map(({ id }) => id));
    const places = new Map(before.items.map(({ id }, place) => [id, place]));
    // Others of the top may have come up from far below, as a conversation does in which somebody writes.
    const last = top.items.findLast(({ id }) => places.has(id));
    // With nothing in common, there is no telling what lies between.
    if (!top.nextPage || !last) return top;
    const below = before.items.slice(places.get(last.id)! + 1).filter(({ id }) => !isInTop.has(id));
    if (below.length === 0) return top;
    const items = [...top.items, ...below];
    return { ...top, items, nextPage: pageAfter(items.length, before.nextPage) };
  }

  const list = createLoad<Page<Item, About>>({
    ...others,
    async load(signal, asking, before) {
      if (asking === 'more' && before) return add(withoutRemoved(before), signal);
      const top = await add(NOTHING, signal);
      return before && asking === 'quiet' && !startsAfresh ? renewTop(top, before) : top;
    },
  });

  let isEndNear = false;

  /** The end of the list is near. The list says so at every change of height: after a failure the user decides. */
  function more() {
    const { value, isSaved, running, failed } = list.store.getState();
    isEndNear = value !== undefined && (running === 'quiet' || running === 'pull');
    if (value?.nextPage && !isSaved && !running && !failed) void list.run('more');
  }

  // Without a change of height it doesn't say so again.
  list.store.subscribe(({ running, failed }) => {
    if (isEndNear && !running && !failed) more();
  });

  return { ...list, edits, more };
}

export type Pages<Item extends Listed, About = unknown> = ReturnType<typeof createPages<Item, About>>;

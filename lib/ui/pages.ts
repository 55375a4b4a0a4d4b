import type { Edits, Listed } from './edits';
import { createLoad, type LoadOptions } from './load';

export interface Page<Item> {
  items: Item[];
  nextPage: number | null;
}

interface Options<Item extends Listed> extends LoadOptions<Page<Item>> {
  load: (page: number, signal: AbortSignal) => Promise<Page<Item>>;
  /** Records in a full page. */
  size: number;
  /** Shared by all lists of this kind of record. */
  edits: Edits<Item>;
}

const MOST_ITEMS = 5000;
const NOTHING = { items: [], nextPage: 1 };

/** A list that the service hands out in numbered pages. A record comes once, with its newest values. */
export function createPages<Item extends Listed>({ load, size, edits, ...options }: Options<Item>) {
  /** The page in which so many records end: nothing is skipped that has moved up meanwhile. */
  const pageAfter = (count: number) => Math.floor(count / size) + 1;

  /** Goes on to the first page that adds something: the list can't tell that its end is still near. */
  async function add({ items, nextPage }: Page<Item>, signal: AbortSignal): Promise<Page<Item>> {
    if (!nextPage || items.length >= MOST_ITEMS) return { items, nextPage: null };
    const receive = edits.expect();
    const page = await load(nextPage, signal);
    receive(page.items);
    const all = new Map([...items, ...page.items].map((item) => [item.id, item]));
    const joined = { items: [...all.values()], nextPage: page.nextPage };
    return all.size > items.length ? joined : add(joined, signal);
  }

  /** The new top in place of the old one: whoever reads further down stays there. */
  function renewTop(top: Page<Item>, before: Page<Item>): Page<Item> {
    const isInTop = new Set(top.items.map(({ id }) => id));
    const below = before.items.slice(before.items.findLastIndex(({ id }) => isInTop.has(id)) + 1);
    // With nothing in common, there is no telling what lies between.
    if (!top.nextPage || below.length === 0 || below.length === before.items.length) return top;
    const items = [...top.items, ...below];
    return { items, nextPage: before.nextPage && pageAfter(items.length) };
  }

  const list = createLoad<Page<Item>>({
    ...options,
    async load(signal, asking, before) {
      if (asking === 'more' && before) {
        const { items, nextPage } = before;
        const left = edits.apply(items, edits.store.getState()).length;
        return add({ items, nextPage: left < items.length ? pageAfter(left) : nextPage }, signal);
      }
      const top = await add(NOTHING, signal);
      return before && asking === 'quiet' ? renewTop(top, before) : top;
    },
  });

  let isEndNear = false;

  /** The end of the list is near. The list says so at every change of height: after a failure the user decides. */
  function more() {
    const { value, running, failed } = list.store.getState();
    isEndNear = value !== undefined && (running === 'quiet' || running === 'pull');
    if (value?.nextPage && !running && failed?.asking !== 'more') void list.run('more');
  }

  // Without a change of height it doesn't say so again.
  list.store.subscribe(({ running, failed }) => {
    if (isEndNear && !running && !failed) more();
  });

  return { ...list, edits, more };
}

export type Pages<Item extends Listed> = ReturnType<typeof createPages<Item>>;

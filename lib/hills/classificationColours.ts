import { HILL_LISTS, otherNamesFor } from './hillLists';

/** Turns a hill list's name or slug into the key for its icon and colour. Case and separators don't matter. */
export const normalizeIconKey = (text: string): string => text.toLowerCase().replace(/[\s_-]/g, '');

const ALL_HILLS_COLOUR = '#cc7c2e';

/** Accent colours by icon key. Some callers look up "all-fells" without normalising it. */
export const CLASSIFICATION_COLOURS: ReadonlyMap<string, string> = new Map([
  ...HILL_LISTS.map((list) => [list.token, list.color] as const),
  ...otherNamesFor('C').map(([name, list]) => [name, list.color] as const),
  ...['all', 'allfells', 'all-fells'].map((key) => [key, ALL_HILLS_COLOUR] as const),
]);

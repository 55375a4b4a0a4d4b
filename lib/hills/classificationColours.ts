import { HILL_LISTS, otherNamesFor } from './hillLists';

/** The key of the tables of pictures and colours for a loosely written list name. */
export const normalizeIconKey = (text: string): string => text.toLowerCase().replace(/[\s_-]/g, '');

const ALL_HILLS_COLOUR = '#cc7c2e';

/** Accent colours by icon key. Some callers look up "all-fells" as it stands. */
export const CLASSIFICATION_COLOURS: ReadonlyMap<string, string> = new Map([
  ...HILL_LISTS.map((list) => [list.token, list.color] as const),
  ...otherNamesFor('C').map(([name, list]) => [name, list.color] as const),
  ...['all', 'allfells', 'all-fells'].map((key) => [key, ALL_HILLS_COLOUR] as const),
]);

import { asObject, isObject } from '@/lib/api/read';
import { type FellDetail, normaliseFellDetail } from '@/lib/hills/fellDetail';

const listName = (list: unknown) => (isObject(list) ? (list.label ?? list.name ?? list.slug) : list);

/**
 * Reads a hill for the map's sheet. Unlike the hill's page, the sheet also accepts hill lists that are sent as objects,
 * and a single fact instead of several.
 */
export function readSheetHill(reply: unknown): FellDetail | null {
  const { classifications, trivia, ...hill } = asObject(reply);
  return normaliseFellDetail({
    ...hill,
    classifications: Array.isArray(classifications) ? classifications.map(listName) : [],
    trivia: Array.isArray(trivia) ? trivia : [trivia],
  });
}

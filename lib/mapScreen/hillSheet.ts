import { asObject, isObject } from '@/lib/api/read';
import { type FellDetail, normaliseFellDetail } from '@/lib/hills/fellDetail';

const listName = (list: unknown) => (isObject(list) ? (list.label ?? list.name ?? list.slug) : list);

/** The map's sheet also takes hill lists that come as records and a single fact; the hill's page passes over both. */
export function readSheetHill(reply: unknown): FellDetail | null {
  const { classifications, trivia, ...hill } = asObject(reply);
  return normaliseFellDetail({
    ...hill,
    classifications: Array.isArray(classifications) ? classifications.map(listName) : [],
    trivia: Array.isArray(trivia) ? trivia : [trivia],
  });
}

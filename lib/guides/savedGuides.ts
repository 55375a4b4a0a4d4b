import { asText, isObject, readDateText, readText } from '@/lib/api/read';

export interface SavedGuide {
  /** The guide's path in the app, by which the service knows it. */
  guidePath: string;
  title: string;
  excerpt: string | null;
  image: string | null;
  /** "route" for a route guide. */
  guideType: string;
  savedAt: string | null;
}

const MOST_GUIDES = 2000;

/** The bound counts every entry, also those that are no guide. */
export function normaliseSavedGuides(value: unknown, bound = MOST_GUIDES): SavedGuide[] {
  if (!Array.isArray(value)) return [];
  return value.slice(0, Math.max(0, bound)).flatMap((entry: unknown) => {
    if (!isObject(entry) || !['string', 'number'].includes(typeof entry.id)) return [];
    const guidePath = readText(entry.guidePath, 2048);
    const title = readText(entry.title, 500);
    const guideType = readText(entry.guideType, 100);
    if (!guidePath || !title || !guideType) return [];
    const { savedAt } = entry;
    return {
      guidePath,
      title,
      excerpt: asText(entry.excerpt, 10_000),
      image: asText(entry.image, 4096),
      guideType,
      savedAt: readDateText(savedAt),
    };
  });
}

import { asObject, asText, readDateText, readText } from '@/lib/api/read';

export interface SavedGuide {
  id: number | string;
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
    const { id, savedAt, ...guide } = asObject(entry);
    const guidePath = readText(guide.guidePath, 2048);
    const title = readText(guide.title, 500);
    const guideType = readText(guide.guideType, 100);
    if (typeof id !== 'number' && typeof id !== 'string') return [];
    if (!guidePath || !title || !guideType) return [];
    return {
      id: typeof id === 'string' ? id.slice(0, 300) : id,
      guidePath,
      title,
      excerpt: asText(guide.excerpt, 10_000),
      image: asText(guide.image, 4096),
      guideType,
      savedAt: readDateText(savedAt),
    };
  });
}

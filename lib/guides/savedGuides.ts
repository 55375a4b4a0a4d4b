import { asText, readDateText } from '@/lib/api/read';
import { type Read, recordReader, trimmed, written } from '@/lib/api/record';

const readGuide = recordReader(
  {
    id: (value) => (typeof value === 'number' ? value : asText(value, 300)),
    /** The guide's path in the app. The service identifies the guide by it. */
    guidePath: trimmed(2048),
    title: trimmed(500),
    excerpt: written(10_000),
    image: written(4096),
    /** "route" for a route guide. */
    guideType: trimmed(100),
    savedAt: readDateText,
  },
  'id',
  'guidePath',
  'title',
  'guideType',
);

export type SavedGuide = Read<typeof readGuide>;

const MAX_GUIDES = 2000;

/** The limit also counts invalid entries, which are dropped. */
export const normaliseSavedGuides = (value: unknown, bound = MAX_GUIDES): SavedGuide[] =>
  Array.isArray(value) ? value.slice(0, Math.max(0, bound)).flatMap((entry) => readGuide(entry) ?? []) : [];

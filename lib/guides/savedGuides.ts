import { asText, readDateText } from '@/lib/api/read';
import { type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';

const readGuide = recordReader(
  {
    id: (value) => (typeof value === 'number' ? value : asText(value, 300)),
    /** The guide's path in the app. The service identifies the guide by it. */
    guidePath: trimmedText(2048),
    title: trimmedText(500),
    excerpt: rawText(10_000),
    image: rawText(4096),
    /** "route" for a route guide. */
    guideType: trimmedText(100),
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

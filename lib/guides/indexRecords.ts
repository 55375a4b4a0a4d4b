import {
  asObject,
  boundedObjectArray,
  boundedStringArray,
  isObject,
  readNumber,
  readPositiveId,
  readText,
} from '@/lib/api/read';
import { listOf, type Read, recordReader, trimmedText } from '@/lib/api/record';
import { readSixDigitColour } from '@/lib/ui/colour';

export interface GuideCollection {
  id?: number;
  slug: string;
  title: string;
  description: string | null;
  imageUrl: string | null;
  _count?: { pages: number };
  totalCount: number;
}

export interface CommunityGuide {
  id: string;
  title: string;
  category: string | null;
  excerpt: string | null;
  user: { name: string };
}

const MAX_CARDS = 2000;
const MAX_ARTICLES = 5000;
const MAX_COUNT = 1_000_000;

export const guideText = (value: unknown, fallback = '', max = 500): string =>
  readText(value, max) ?? fallback;

/** Reads a colour in the form "#rrggbb", so that lighter tints can be made from it. */
export const guideColor = <Fallback>(value: unknown, fallback: Fallback): string | Fallback =>
  readSixDigitColour(guideText(value)) ?? fallback;

export function boundedCount(value: unknown, fallback = 0): number {
  const count = readNumber(value);
  return Number.isSafeInteger(count) && count! >= 0 ? Math.min(count!, MAX_COUNT) : fallback;
}

export const normaliseGuideCollections = (value: unknown): GuideCollection[] =>
  boundedObjectArray(value, MAX_CARDS).flatMap((entry) => {
    const slug = readText(entry.slug, 200);
    const title = readText(entry.title, 300);
    if (!slug || !title) return [];
    const id = readPositiveId(entry.id);
    const { _count } = entry;
    return {
      ...(id && { id }),
      slug,
      title,
      description: readText(entry.description, 2000),
      imageUrl: readText(entry.imageUrl, 2048),
      ...(isObject(_count) && { _count: { pages: boundedCount(_count.pages) } }),
      totalCount: boundedCount(entry.totalCount),
    };
  });

/** How many guides a collection holds; 0 when unknown. */
export const guideCount = ({ _count, totalCount }: GuideCollection) => _count?.pages || totalCount;

const readTopicArticle = recordReader(
  {
    id: readPositiveId,
    slug: trimmedText(200),
    title: trimmedText(300),
    synopsis: trimmedText(2000),
    thumbnail: trimmedText(2048),
    thumbnailAlt: trimmedText(500),
    /** The article's topics, separated by commas. */
    department: trimmedText(1000),
    /** The path of the article's collection on the service's website. */
    guidePath: trimmedText(500),
    publishedAt: trimmedText(100),
  },
  'id',
  'slug',
  'title',
  'guidePath',
);

export type GuideTopicArticle = Read<typeof readTopicArticle>;

export const normaliseTopicArticles = listOf(MAX_ARTICLES, readTopicArticle);

/** The article's collection: "winter-skills" for "/guides/winter-skills/". Empty if there is none. */
export const collectionOf = ({ guidePath }: GuideTopicArticle) =>
  guidePath.replace(/^\/?guides(?:\/|$)/i, '').replace(/^\/+|\/+$/g, '');

export function hasTopic({ department }: GuideTopicArticle, topic: string): boolean {
  const topics = department?.toLowerCase().split(',') ?? [];
  return topics.some((each) => each.trim() === topic.toLowerCase());
}

export const normaliseGuideTopics = (value: unknown): string[] => [
  ...new Set(
    boundedStringArray(value, 200)
      .map((topic) => topic.trim())
      .filter(Boolean),
  ),
];

export const normaliseCommunityGuides = (value: unknown): CommunityGuide[] =>
  boundedObjectArray(value, MAX_CARDS).flatMap((entry, position) => {
    const title = readText(entry.title, 300);
    if (!title) return [];
    const id = typeof entry.id === 'number' ? String(entry.id) : readText(entry.id, 128);
    return {
      id: id || `community-${position}`,
      title,
      category: readText(entry.category, 100),
      excerpt: readText(entry.excerpt, 2000),
      user: { name: guideText(asObject(entry.user).name, 'Community Member', 120) },
    };
  });

const readRouteGuide = recordReader(
  {
    slug: trimmedText(200),
    name: trimmedText(300),
    heroImage: trimmedText(2048),
    accentColor: (value) => guideColor(value, '#fb923c'),
    gradeColor: (value) => guideColor(value, null),
    grade: trimmedText(100, 'Route'),
    region: trimmedText(200, 'Scarrowden'),
    distanceLabel: trimmedText(100),
    ascentLabel: trimmedText(100),
  },
  'slug',
  'name',
);

export type RouteGuideCard = Read<typeof readRouteGuide>;

export const normaliseRouteGuides = listOf(MAX_CARDS, readRouteGuide);

export interface GuideSummary {
  collections: GuideCollection[];
  topics: string[];
  /** All articles that have a topic. Null if the service sends them separately for each topic. */
  articles: GuideTopicArticle[] | null;
}

export function readGuideSummary(reply: unknown): GuideSummary {
  const { mode, collections, topics, articles } = asObject(reply);
  return {
    collections: normaliseGuideCollections(collections),
    topics: normaliseGuideTopics(topics),
    articles: mode === 'summary' ? null : normaliseTopicArticles(articles),
  };
}

/** Reads the reply of a service without this summary. It has only the collections. */
export const readCategories = (reply: unknown): GuideSummary => ({
  collections: normaliseGuideCollections((isObject(reply) && reply.categories) || reply),
  topics: [],
  articles: [],
});

/** Whether the search text appears in a title or in its description. */
export function matchesSearch(search: string, title: string, text: string | null): boolean {
  const wanted = search.trim().toLowerCase();
  return `${title} ${text ?? ''}`.toLowerCase().includes(wanted);
}

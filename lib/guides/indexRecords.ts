import {
  asObject,
  boundedObjectArray,
  boundedStringArray,
  isObject,
  type JsonObject,
  readNumber,
  readPositiveId,
  readText,
} from '@/lib/api/read';

export interface GuideCollection {
  id?: number;
  slug: string;
  title: string;
  description: string | null;
  imageUrl: string | null;
  _count?: { pages: number };
  totalCount: number;
}

export interface GuideTopicArticle {
  id: number;
  slug: string;
  title: string;
  synopsis: string | null;
  thumbnail: string | null;
  thumbnailAlt: string | null;
  /** Its topics, with commas between them. */
  department: string | null;
  /** Of its collection, on the service's web site. */
  guidePath: string;
  publishedAt: string | null;
}

export interface CommunityGuide {
  id: string;
  title: string;
  category: string | null;
  excerpt: string | null;
  user: { name: string };
}

export interface RouteGuideCard {
  slug: string;
  name: string;
  heroImage: string | null;
  accentColor: string;
  gradeColor: string | null;
  grade: string;
  region: string;
  distanceLabel: string | null;
  ascentLabel: string | null;
}

const MOST_CARDS = 2000;
const MOST_ARTICLES = 5000;
const MOST_COUNT = 1_000_000;

export const guideText = (value: unknown, fallback = '', max = 500): string =>
  readText(value, max) ?? fallback;

/** "#" and six hexadecimal digits, which tints can be made of. */
export function guideColor<Fallback>(value: unknown, fallback: Fallback): string | Fallback {
  const colour = guideText(value);
  return /^#[\da-f]{6}$/i.test(colour) ? colour : fallback;
}

export function boundedCount(value: unknown, fallback = 0): number {
  const count = readNumber(value);
  return Number.isSafeInteger(count) && count! >= 0 ? Math.min(count!, MOST_COUNT) : fallback;
}

export const normaliseGuideCollections = (value: unknown): GuideCollection[] =>
  boundedObjectArray(value, MOST_CARDS).flatMap((entry) => {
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
export const guidesIn = ({ _count, totalCount }: GuideCollection) => _count?.pages || totalCount;

/** The collection of an article: "winter-skills" for "/guides/winter-skills/". Empty when its path names none. */
export const collectionOf = ({ guidePath }: GuideTopicArticle) =>
  guidePath.replace(/^\/?guides(?:\/|$)/i, '').replace(/^\/+|\/+$/g, '');

function readTopicArticle(entry: JsonObject): GuideTopicArticle[] {
  const id = readPositiveId(entry.id);
  const slug = readText(entry.slug, 200);
  const title = readText(entry.title, 300);
  const guidePath = readText(entry.guidePath, 500);
  if (!id || !slug || !title || !guidePath) return [];
  return [
    {
      id,
      slug,
      title,
      synopsis: readText(entry.synopsis, 2000),
      thumbnail: readText(entry.thumbnail, 2048),
      thumbnailAlt: readText(entry.thumbnailAlt, 500),
      department: readText(entry.department, 1000),
      guidePath,
      publishedAt: readText(entry.publishedAt, 100),
    },
  ];
}

export const normaliseTopicArticles = (value: unknown): GuideTopicArticle[] =>
  boundedObjectArray(value, MOST_ARTICLES).flatMap(readTopicArticle);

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
  boundedObjectArray(value, MOST_CARDS).flatMap((entry, position) => {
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

export const normaliseRouteGuides = (value: unknown): RouteGuideCard[] =>
  boundedObjectArray(value, MOST_CARDS).flatMap((entry) => {
    const slug = readText(entry.slug, 200);
    const name = readText(entry.name, 300);
    if (!slug || !name) return [];
    return {
      slug,
      name,
      heroImage: readText(entry.heroImage, 2048),
      accentColor: guideColor(entry.accentColor, '#fb923c'),
      gradeColor: guideColor(entry.gradeColor, null),
      grade: guideText(entry.grade, 'Route', 100),
      region: guideText(entry.region, 'Scarrowden', 200),
      distanceLabel: readText(entry.distanceLabel, 100),
      ascentLabel: readText(entry.ascentLabel, 100),
    };
  });

export interface GuideSummary {
  collections: GuideCollection[];
  topics: string[];
  /** Every article that has a topic; null when the service hands them out topic by topic. */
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

/** What an older service has in its place: the collections alone. */
export const readCategories = (reply: unknown): GuideSummary => ({
  collections: normaliseGuideCollections((isObject(reply) && reply.categories) || reply),
  topics: [],
  articles: [],
});

/** Whether the words that somebody looks for stand in a title or in what is said of it. */
export function matchesSearch(search: string, title: string, text: string | null): boolean {
  const wanted = search.trim().toLowerCase();
  return `${title} ${text ?? ''}`.toLowerCase().includes(wanted);
}

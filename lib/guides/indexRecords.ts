import {
  asObject,
  asText,
  boundedObjectArray,
  boundedStringArray,
  isObject,
  type JsonObject,
  readNumber,
  readPositiveId,
  readText,
} from '@/lib/api/read';

export interface GuideCollection {
  slug: string;
  title: string;
  description: string | null;
  imageUrl: string | null;
  /** Guides in it; 0 when unknown. */
  count: number;
}

export interface GuideTopicArticle {
  id: string;
  slug: string;
  title: string;
  synopsis: string | null;
  thumbnail: string | null;
  thumbnailAlt: string | null;
  topics: string[];
  /** The collection that it belongs to; null when its path names none. */
  categorySlug: string | null;
}

export interface CommunityGuide {
  id: string;
  title: string;
  category: string | null;
  excerpt: string | null;
  author: string;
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

/** "#" and six hexadecimal digits, which tints can be made of. */
export function readColour(value: unknown): string | null {
  const colour = asText(value)?.trim() ?? '';
  return /^#[\da-f]{6}$/i.test(colour) ? colour : null;
}

export function boundedCount(value: unknown, otherwise = 0): number {
  const count = readNumber(value);
  return Number.isSafeInteger(count) && count! >= 0 ? Math.min(count!, MOST_COUNT) : otherwise;
}

export const normaliseGuideCollections = (value: unknown): GuideCollection[] =>
  boundedObjectArray(value, MOST_CARDS).flatMap((entry) => {
    const slug = readText(entry.slug, 200);
    const title = readText(entry.title, 300);
    if (!slug || !title) return [];
    return {
      slug,
      title,
      description: readText(entry.description, 2000),
      imageUrl: readText(entry.imageUrl, 2048),
      count: boundedCount(asObject(entry._count).pages) || boundedCount(entry.totalCount),
    };
  });

/** "/guides/winter-skills/" belongs to "winter-skills". */
const categoryOf = (guidePath: string) =>
  guidePath.replace(/^\/?guides(?:\/|$)/i, '').replace(/^\/+|\/+$/g, '') || null;

function readTopicArticle(entry: JsonObject): GuideTopicArticle[] {
  const id = readPositiveId(entry.id);
  const slug = readText(entry.slug, 200);
  const title = readText(entry.title, 300);
  const guidePath = readText(entry.guidePath, 500);
  if (!id || !slug || !title || !guidePath) return [];
  const department = readText(entry.department, 1000) ?? '';
  return [
    {
      id: String(id),
      slug,
      title,
      synopsis: readText(entry.synopsis, 2000),
      thumbnail: readText(entry.thumbnail, 2048),
      thumbnailAlt: readText(entry.thumbnailAlt, 500),
      topics: department.split(',').map((topic) => topic.trim().toLowerCase()),
      categorySlug: categoryOf(guidePath),
    },
  ];
}

export const normaliseTopicArticles = (value: unknown): GuideTopicArticle[] =>
  boundedObjectArray(value, MOST_ARTICLES).flatMap(readTopicArticle);

export const hasTopic = ({ topics }: GuideTopicArticle, topic: string) =>
  topics.includes(topic.toLowerCase());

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
      author: readText(asObject(entry.user).name, 120) ?? 'Community Member',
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
      accentColor: readColour(entry.accentColor) ?? '#fb923c',
      gradeColor: readColour(entry.gradeColor),
      grade: readText(entry.grade, 100) ?? 'Route',
      region: readText(entry.region, 200) ?? 'Scarrowden',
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

interface ForumTopic {
  slug: string;
  name: string;
  description: string;
}

export const FORUM_TOPICS: readonly ForumTopic[] = [
  {
    slug: 'route-advice',
    name: 'Route Advice',
    description: 'Choosing, adapting and checking routes.',
  },
  { slug: 'hiking', name: 'Hiking', description: 'Walks, days out and hiking conversations.' },
  { slug: 'running', name: 'Running', description: 'Trail and hill running, training and events.' },
  { slug: 'dogs', name: 'Dogs', description: 'Dog-friendly routes, livestock and access.' },
  { slug: 'navigation', name: 'Navigation', description: 'Maps, compasses, GPS and finding your way.' },
  { slug: 'safety', name: 'Safety', description: 'Preparation, hazards and staying safe.' },
  {
    slug: 'wild-camping',
    name: 'Wild Camping',
    description: 'Planning, equipment and low-impact camping.',
  },
  { slug: 'gear-kit', name: 'Gear & Kit', description: 'Clothing, footwear and outdoor equipment.' },
  { slug: 'routes-gpx', name: 'Routes & GPX', description: 'Route ideas, plans and GPX files.' },
  {
    slug: 'weather-conditions',
    name: 'Weather & Conditions',
    description: 'Forecasts, ground and seasonal conditions.',
  },
  {
    slug: 'wildlife-nature',
    name: 'Wildlife & Nature',
    description: 'Wildlife, plants, habitats and nature.',
  },
  { slug: 'general-chat', name: 'General Chat', description: 'Everything else from life outdoors.' },
];

export const FORUM_SORT_OPTIONS = [
  { value: 'recent', label: 'Most Recent' },
  { value: 'popular', label: 'Most Popular' },
  { value: 'trending', label: 'Trending' },
] as const;

type ForumSortOption = (typeof FORUM_SORT_OPTIONS)[number];

export type ForumSort = ForumSortOption['value'];

/** The service's older categories, which some of its pages still use. */
const LEGACY_FORUM_CATEGORY_BY_TOPIC = new Map([
  ['route-advice', 'route-advice'],
  ['routes-gpx', 'gpx-routes'],
  ['gear-kit', 'gear-kit'],
  ['weather-conditions', 'weather'],
  ['general-chat', 'general'],
]);

/** The category for a new post: that of the first topic that has one, or "" if none has. */
export function legacyCategoryOf(topics: readonly string[]): string {
  const topic = topics.find((slug) => LEGACY_FORUM_CATEGORY_BY_TOPIC.has(slug));
  return (topic && LEGACY_FORUM_CATEGORY_BY_TOPIC.get(topic)) ?? '';
}

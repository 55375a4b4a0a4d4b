interface ForumTopic {
  key: string;
  label: string;
  text: string;
}

export const FORUM_TOPICS: readonly ForumTopic[] = [
  {
    key: 'route-advice',
    label: 'Route Advice',
    text: 'Choosing, adapting and checking routes.',
  },
  { key: 'hiking', label: 'Hiking', text: 'Walks, days out and hiking conversations.' },
  { key: 'running', label: 'Running', text: 'Trail and hill running, training and events.' },
  { key: 'dogs', label: 'Dogs', text: 'Dog-friendly routes, livestock and access.' },
  { key: 'navigation', label: 'Navigation', text: 'Maps, compasses, GPS and finding your way.' },
  { key: 'safety', label: 'Safety', text: 'Preparation, hazards and staying safe.' },
  {
    key: 'wild-camping',
    label: 'Wild Camping',
    text: 'Planning, equipment and low-impact camping.',
  },
  { key: 'gear-kit', label: 'Gear & Kit', text: 'Clothing, footwear and outdoor equipment.' },
  { key: 'routes-gpx', label: 'Routes & GPX', text: 'Route ideas, plans and GPX files.' },
  {
    key: 'weather-conditions',
    label: 'Weather & Conditions',
    text: 'Forecasts, ground and seasonal conditions.',
  },
  {
    key: 'wildlife-nature',
    label: 'Wildlife & Nature',
    text: 'Wildlife, plants, habitats and nature.',
  },
  { key: 'general-chat', label: 'General Chat', text: 'Everything else from life outdoors.' },
];

export const FORUM_SORT_OPTIONS = [
  { key: 'recent', label: 'Most Recent' },
  { key: 'popular', label: 'Most Popular' },
  { key: 'trending', label: 'Trending' },
] as const;

type ForumSortOption = (typeof FORUM_SORT_OPTIONS)[number];

export type ForumSort = ForumSortOption['key'];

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

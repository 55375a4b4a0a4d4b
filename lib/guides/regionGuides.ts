import { REGION_GROUPS } from '@/lib/hills/walkingRegions';
import { ENGLISH_GUIDES } from './regionGuides.england';
import { OTHER_GUIDES } from './regionGuides.others';
import type { RegionGuideContent } from './regionGuideText';

/** The regions with a guide of their own. */
export const REGION_GUIDE_CONTENT: ReadonlyMap<string, RegionGuideContent> = new Map(
  Object.entries({ ...ENGLISH_GUIDES, ...OTHER_GUIDES }),
);

interface RegionGuideSeason {
  name: string;
  months: string;
  desc: string;
  tip: string;
  color: string;
}

export const REGION_GUIDE_SEASONS: readonly RegionGuideSeason[] = [
  {
    name: 'Spring',
    months: 'Mar – May',
    desc: 'Longer days and quiet paths. Snow can lie late on the highest tops: check conditions above 700 m first.',
    tip: 'Best for: the Wainwrights, wild camping',
    color: '#4ade80',
  },
  {
    name: 'Summer',
    months: 'Jun – Aug',
    desc: 'Long, warm days for long rounds. The well-known fells are busy by mid-morning, so make an early start.',
    tip: 'Best for: beginners, family routes',
    color: '#f59e0b',
  },
  {
    name: 'Autumn',
    months: 'Sep – Nov',
    desc: 'The season that many walkers like best. Bracken and birch in colour, settled spells and quieter paths.',
    tip: 'Best for: photography, long ridges',
    color: '#fb923c',
  },
  {
    name: 'Winter',
    months: 'Dec – Feb',
    desc: 'Serious ground above the snowline: take crampons and an ice axe, and know how to use them. Clear days repay it all.',
    tip: 'Best for: experienced walkers only',
    color: '#93c5fd',
  },
];

/** A simple guide made from the table of regions. Null if the table doesn't have this slug. */
export function catalogRegionData(slug: string): RegionGuideContent | null {
  const region = REGION_GROUPS.flatMap(({ regions }) => regions).find((each) => each.slug === slug);
  if (!region) return null;
  const { name, description } = region;
  const lists = region.chips.join(' · ');
  return {
    name,
    subtitle: description,
    highlights: [
      { label: 'Walking area', value: name },
      { label: 'Hill lists', value: lists },
      { label: 'Explore', value: 'Fells, paths and terrain' },
      { label: 'Plan ahead', value: 'Routes, weather and local detail' },
    ],
    about: [
      description,
      `Use the ${name} pages to browse the hill lists that apply here, check the terrain on the map and open individual fells before choosing a route.`,
    ],
    quote:
      'Choose the day as carefully as the route: check the mountain forecast, carry another way to navigate and be ready to turn back.',
    quoteAuthor: 'Scarrowden planning advice',
    legacyTitle: 'Start exploring',
    legacyCards: [
      {
        title: 'Browse the fells',
        sub: lists,
        body: 'Open the regional fell lists, search by name and keep track of the summits you have completed.',
      },
      {
        title: 'Read the map',
        sub: 'Terrain before distance',
        body: 'Look at contours, paths and escape options. A short mountain route can still be a serious day.',
      },
      {
        title: 'Build your route',
        sub: 'Follow paths or add one direct leg',
        body: 'Use the route magnet on mapped paths, then switch it off only for a deliberate pathless section.',
      },
    ],
    routes: [],
  };
}

export const regionGuideOf = (slug: string): RegionGuideContent | null =>
  REGION_GUIDE_CONTENT.get(slug) ?? catalogRegionData(slug);

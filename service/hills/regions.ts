import { fieldsOf, lazy, readLines } from '../country/data';
import type { Hill } from '../country/hills';

interface Region {
  slug: string;
  name: string;
  description: string;
  /** The regions in hills.txt that belong to this one, or whole countries. */
  parts: string[];
}

const regions = lazy(() =>
  readLines('regions.txt').map((line): Region => {
    const [slug = '', name = '', parts = '', description = ''] = fieldsOf(line);
    return { slug, name, description, parts: parts ? parts.split(',').map((part) => part.trim()) : [slug] };
  }),
);

export const findRegion = (slug: string) => regions().find((region) => region.slug === slug);

export const hillsOfRegion = (hills: Hill[], { parts }: Region) =>
  hills.filter(({ region, country }) => parts.includes(region) || parts.includes(country));

const idOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');

/** Divides a region into its areas, or a larger one into its regions. */
export function areasOf(hills: Hill[], { slug, parts }: Region) {
  const areas = new Map<string, { id: string; title: string; hills: Hill[] }>();
  for (const hill of hills) {
    const title = parts[0] === slug ? hill.area : hill.regionName;
    const area = areas.get(title) ?? { id: `area-${idOf(title)}`, title, hills: [] };
    area.hills.push(hill);
    areas.set(title, area);
  }
  return [...areas.values()];
}

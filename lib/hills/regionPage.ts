import { ApiError, apiJson } from '@/lib/api/client';
import {
  asObject,
  asText,
  isObject,
  type JsonObject,
  readCount,
  readId,
  readRecords,
  readText,
} from '@/lib/api/read';
import { normalizeIconKey } from './classificationColours';
import { REGION_COLORS } from './regions';
import { ALL_REGIONS, regionAccent } from './walkingRegions';

/** A part of a region's hills: one of its hill lists or areas. */
export interface RegionCategory {
  id: string;
  name: string;
  count: number;
  description: string;
  /** Announced, but can't be opened yet. */
  isComing: boolean;
}

export interface RegionPage {
  name: string;
  description: string;
  image: string | null;
  fellCount: number;
  classifications: RegionCategory[];
  areas: RegionCategory[];
}

const MAX_LISTS = 500;
const MAX_AREAS = 2000;
const TIMEOUT_MS = 12_000;

function readList({ slug, title, ...list }: JsonObject): RegionCategory | null {
  const [id, name] = [readText(slug, Infinity), readText(title, Infinity)];
  return id && name
    ? {
        id,
        name,
        count: readCount(list.count),
        description: asText(list.description) ?? '',
        isComing: list.status === 'Coming Soon',
      }
    : null;
}

function readArea(area: JsonObject): RegionCategory | null {
  const id = readId(area.id, Infinity);
  const name = readText(asText(area.title) ?? asText(area.name) ?? id, Infinity);
  return id && name ? { id, name, count: readCount(area.count), description: '', isComing: false } : null;
}

export function normaliseRegionData(reply: unknown): RegionPage | null {
  const { region, classifications, areas } = asObject(reply);
  const name = isObject(region) ? readText(region.name, Infinity) : null;
  if (!isObject(region) || !name) return null;
  return {
    name,
    description: asText(region.description) ?? '',
    image: asText(region.image),
    fellCount: readCount(region.fellCount),
    classifications: readRecords(classifications, MAX_LISTS, readList),
    areas: readRecords(areas, MAX_AREAS, readArea),
  };
}

export async function loadRegion(slug: string, signal: AbortSignal): Promise<RegionPage> {
  if (!slug) throw new ApiError('Region not found');
  const region = normaliseRegionData(
    await apiJson(`/regions/${encodeURIComponent(slug)}`, { signal, timeoutMs: TIMEOUT_MS }),
  );
  if (!region) throw new ApiError('Invalid region response');
  return region;
}

/** The hill lists that a region is known for, which come first on its page. */
const FIRST_LISTS: Record<string, string[] | undefined> = {
  'lake-district': ['wainwright', 'birkett', 'outlying', 'synge', 'fellranger'],
  scotland: ['munro', 'corbett', 'graham', 'donald', 'murdo'],
  wales: ['nuttall', 'marilyn', 'hewitt', 'simm'],
  england: ['nuttall', 'hewitt', 'marilyn', 'simm'],
  'yorkshire-dales-and-moors': ['dales30', 'nuttall', 'hewitt', 'marilyn'],
  'peak-district': ['nuttall', 'hewitt', 'marilyn', 'ethel'],
  'north-pennines': ['nuttall', 'hewitt', 'marilyn'],
  northumberland: ['nuttall', 'marilyn', 'hewitt'],
  'dartmoor-and-exmoor': ['nuttall', 'marilyn', 'hewitt'],
  'republic-of-ireland': ['arderin', 'vandeleur-lynam', 'marilyn'],
};

export function orderRegionLists(slug: string, lists: readonly RegionCategory[]): RegionCategory[] {
  const first = (FIRST_LISTS[slug] ?? []).map(normalizeIconKey);
  const place = ({ id }: RegionCategory) => {
    const at = first.indexOf(normalizeIconKey(id));
    return at < 0 ? first.length : at;
  };
  return [...lists].sort((a, b) => place(a) - place(b));
}

export const regionColour = (slug: string): string => REGION_COLORS.get(slug) ?? regionAccent(slug);

/** Not every region that the service knows has a guide. */
export const hasRegionGuide = (slug: string): boolean => ALL_REGIONS.some((region) => region.slug === slug);

import type { Feature } from 'geojson';
import { asObject, readNumber, readText } from '@/lib/api/read';
import type { LatLng } from '@/lib/geo';
import { normaliseMapFeatureProperties, readLngLat } from './features';

export interface Lake extends LatLng {
  name: string;
  kind: string;
  isReservoir: boolean;
  nationalPark: string | null;
  designation: string | null;
  /** Metres; null when it isn't known. */
  depth: number | null;
  /** Square kilometres. */
  area: number | null;
  /** Activities that are allowed or forbidden at the lake. Unknown ones are left out. */
  activities: { label: string; isAllowed: boolean }[];
  /** Title of the lake's Wikipedia article. */
  wikipedia: string | null;
}

const KINDS = new Map([
  ['tarn', 'Tarn'],
  ['loch', 'Loch'],
  ['lagoon', 'Lagoon'],
  ['reservoir', 'Reservoir'],
]);

const ACTIVITIES = [
  ['fishing', 'Fishing'],
  ['swimming', 'Swimming'],
  ['canoe', 'Canoe'],
  ['boat', 'Boats'],
  ['scuba', 'Diving'],
] as const;

export function readLake(feature: Feature): Lake | null {
  const place = feature.geometry?.type === 'Point' ? readLngLat(feature.geometry.coordinates) : null;
  if (!place) return null;
  const lake = normaliseMapFeatureProperties(feature.properties) ?? {};
  return {
    name: readText(lake.name, 500) ?? 'Lake',
    kind: KINDS.get(String(lake.type)) ?? 'Lake',
    isReservoir: lake.type === 'reservoir',
    nationalPark: readText(lake.nationalPark, 200)?.replace(/ National Park$/, '') ?? null,
    designation: readText(lake.designation, 200),
    depth: readNumber(lake.depth) || null,
    area: readNumber(lake.area) || null,
    activities: ACTIVITIES.flatMap(([key, label]) =>
      lake[key] == null ? [] : { label, isAllowed: Boolean(lake[key]) },
    ),
    wikipedia: readText(lake.wikipedia, 500),
    lng: place[0],
    lat: place[1],
  };
}

const SEPA = 'https://www.sepa.org.uk/environment/water/blue-green-algae/';
const NATURAL_RESOURCES_WALES =
  'https://naturalresources.wales/guidance-and-advice/environmental-topics/water-management-and-quality/water-quality/blue-green-algae/';
const ENVIRONMENT_AGENCY = 'https://www.environment-agency.gov.uk/homeandleisure/recreation/waterquality';

/** The web page of the agency that monitors the lake's water. */
export function algaePage({ lat, lng }: LatLng): string {
  if (lat > 55.5) return SEPA;
  const isWelsh = lng < -3 && lat > 51.35 && lat < 53.45;
  return isWelsh ? NATURAL_RESOURCES_WALES : ENVIRONMENT_AGENCY;
}

export interface LakeArticle {
  summary: string | null;
  url: string | null;
}

export function readLakeArticle(reply: unknown): LakeArticle {
  const { summary, url } = asObject(reply);
  return { summary: readText(summary, 20_000), url: readText(url, 4096) };
}

const SHOWN_CHARS = 280;

export const shortenSummary = (summary: string): string =>
  summary.length > SHOWN_CHARS ? `${summary.slice(0, SHOWN_CHARS)}…` : summary;

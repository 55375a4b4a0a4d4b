import type { Feature, Polygon } from 'geojson';
import type { LngLat } from '@/lib/geo';

/** Slug, west, south, east, north, zoom at which the map shows the region, colour of its outline. */
const REGIONS: [string, number, number, number, number, number, string][] = [
  ['england', -7, 49.5, 2.35, 56.1, 5.8, '#cc7c2e'],
  ['lake-district', -3.75, 54.1, -2.6, 54.9, 9.2, '#22d3ee'],
  ['peak-district', -2.18, 52.88, -1.3, 53.68, 9.8, '#fb923c'],
  ['yorkshire-dales-and-moors', -2.8, 53.6, -0.2, 54.8, 8.8, '#5d7a52'],
  ['dartmoor-and-exmoor', -4.4, 50.35, -2.9, 51.35, 8.8, '#f87171'],
  ['northumberland', -3.05, 54.55, -0.95, 55.9, 8.6, '#e2a86b'],
  ['north-pennines', -2.9, 54.3, -1.65, 55.15, 9.8, '#e879f9'],
  ['isle-of-man', -5.05, 53.85, -3.95, 54.6, 10, '#f97316'],
  ['scotland', -5.6, 55.7, -2.4, 57.8, 7.4, '#a78bfa'],
  ['cairngorms', -4.05, 56.75, -2.85, 57.45, 9.2, '#a78bfa'],
  ['loch-lomond', -4.9, 55.95, -3.9, 56.75, 9.5, '#a78bfa'],
  ['lochaber', -6.55, 56.48, -4.55, 57.1, 8, '#a78bfa'],
  ['nw-highlands', -6.05, 57, -4.3, 58.65, 7.4, '#a78bfa'],
  ['skye', -6.85, 56.98, -5.6, 57.75, 9.3, '#a78bfa'],
  ['east-highlands', -3.95, 56.6, -2.35, 57.26, 8.4, '#a78bfa'],
  ['southern-uplands', -5.2, 54.6, -2, 55.98, 7.2, '#a78bfa'],
  ['central-scotland', -5, 55.7, -2.35, 56.95, 8.2, '#a78bfa'],
  ['arran', -5.45, 55.4, -5.03, 55.75, 10.2, '#a78bfa'],
  ['mull', -6.9, 56.1, -5.4, 57.25, 8.4, '#a78bfa'],
  ['outer-hebrides', -7.7, 56.75, -6.1, 58.55, 7.6, '#a78bfa'],
  ['southern-hebrides', -6.8, 55.05, -4.45, 56.65, 7.8, '#a78bfa'],
  ['northern-isles', -3.5, 58.65, -0.7, 60.9, 6.6, '#a78bfa'],
  ['wales', -5.8, 51.35, -2.55, 53.6, 7.4, '#f87171'],
  ['snowdonia', -4.3, 52.75, -3.5, 53.3, 10, '#f87171'],
  ['brecon-beacons', -3.8, 51.7, -2.9, 52.05, 10, '#f87171'],
  ['central-wales', -4.9, 51.85, -2.7, 52.95, 8, '#f87171'],
  ['south-west-wales', -5.75, 51.5, -3.1, 52.6, 8.2, '#f87171'],
  ['pembrokeshire', -5.4, 51.6, -4.55, 52.05, 10, '#f87171'],
  ['clwydian-range', -3.55, 52.8, -2.85, 53.4, 9.6, '#f87171'],
  ['northern-ireland', -8.35, 53.9, -5.25, 55.45, 8, '#fb923c'],
  ['mourne-mountains', -6.35, 54.05, -5.85, 54.32, 10.4, '#fb923c'],
  ['republic-of-ireland', -10.5, 51.55, -5.8, 55.4, 6.4, '#4ade80'],
  ['kerry', -10.9, 51.55, -9.3, 52.45, 9.5, '#4ade80'],
  ['wicklow-midlands', -9.3, 52.3, -5.7, 54.4, 8.1, '#4ade80'],
  ['connemara', -10.35, 53.1, -8.95, 54, 9.4, '#4ade80'],
  ['donegal', -9.05, 54.3, -6.65, 55.55, 8.6, '#4ade80'],
  ['connacht-mayo', -10.5, 53.35, -7.2, 54.65, 8.2, '#4ade80'],
  ['cork-beara', -10.5, 51.25, -8.2, 52.75, 8.6, '#4ade80'],
  ['munster-south-east', -10.05, 51.35, -6.25, 53.35, 8, '#4ade80'],
];

/** Regions that the service has added later have no entry. */
export const REGION_BOUNDS: ReadonlyMap<string, { sw: LngLat; ne: LngLat }> = new Map(
  REGIONS.map(([slug, west, south, east, north]) => [slug, { sw: [west, south], ne: [east, north] }]),
);

export const REGION_ZOOM_OVERRIDES: ReadonlyMap<string, number> = new Map(
  REGIONS.map(([slug, , , , , zoom]) => [slug, zoom]),
);

export const REGION_COLORS: ReadonlyMap<string, string> = new Map(
  REGIONS.map(([slug, , , , , , colour]) => [slug, colour]),
);

/** Turns a bounding box into a polygon for the map. */
export function boundsToPolygon([west, south]: LngLat, [east, north]: LngLat): Feature<Polygon, object> {
  const ring = [
    [west, south],
    [east, south],
    [east, north],
    [west, north],
    [west, south],
  ];
  return { type: 'Feature', properties: {}, geometry: { type: 'Polygon', coordinates: [ring] } };
}

import { WEB_BASE_URL } from '@/lib/api/address';
import { boundsOf, type LngLat } from '@/lib/geo';
import { evenlySample } from '@/lib/routes/routePositions';
import { countWithNoun } from '@/lib/ui/format';
import { SCARROWDEN_ROUTE_DIRECTION_ARROW } from './labelStyles';
import { previewPoints } from './routePoints';

const MAX_PREVIEW_POINTS = 80;

interface Size {
  width: number;
  height: number;
}

const held = (value: number, least: number, max: number) => Math.min(max, Math.max(least, Math.round(value)));

const sizeQuery = ({ width, height }: Size, leastWidth = 320) =>
  `w=${held(width, leastWidth, 1280)}&h=${held(height, 120, 720)}&arrow=${encodeURIComponent(SCARROWDEN_ROUTE_DIRECTION_ARROW.contract)}`;

interface ActivityMap extends Size {
  isDetail?: boolean;
  /** The picture's minimum width. Cards are narrower than pages. */
  leastWidth?: number;
}

/** The address of the service's picture of a saved activity. */
export const activityMapUrl = (id: string, { isDetail = false, leastWidth, ...size }: ActivityMap) =>
  `${WEB_BASE_URL}/api/static-maps/activities/${encodeURIComponent(id)}?${sizeQuery(size, leastWidth)}${isDetail ? '&frame=activity-detail' : ''}`;

/** The address of the service's picture of any other route. The route's points are part of the address. */
export function previewMapUrl(route: LngLat[], colour: string, size: Size): string {
  const points = evenlySample(previewPoints(route), MAX_PREVIEW_POINTS)
    .map(([lng, lat]) => `${lat.toFixed(6)},${lng.toFixed(6)}`)
    .join(';');
  return `${WEB_BASE_URL}/api/static-maps/previews?points=${encodeURIComponent(points)}&colour=${encodeURIComponent(colour)}&${sizeQuery(size)}`;
}

/** What screen readers say for a route's picture. */
export function routeMapLabel(distanceM: number | null | undefined, summits: number): string {
  const length = distanceM && distanceM > 0 ? `, ${(distanceM / 1000).toFixed(1)} kilometre route` : '';
  const marked = summits > 0 ? `, ${countWithNoun(summits, 'summit')} marked` : '';
  return `Route map${length}${marked}`;
}

interface RouteDrawing {
  height: number;
  path: string;
  start: [x: number, y: number];
  end: [x: number, y: number];
}

export const DRAWING_WIDTH = 340;
const DRAWING_MARGIN = 26;

/** Scales a route to fit a drawing of this height. Its sections aren't connected. Null if there is no line to draw. */
export function drawRoute(
  sections: LngLat[][],
  viewHeight: number,
  margin = DRAWING_MARGIN,
): RouteDrawing | null {
  const parts = sections.filter((part) => part.length > 0);
  const points = parts.flat();
  if (points.length < 2) return null;
  const [west, south, east, north] = boundsOf(points)!;
  const height = Math.max(120, viewHeight);
  const squeeze = Math.max(Math.cos((((south + north) / 2) * Math.PI) / 180), 0.2);
  const spanX = Math.max((east - west) * squeeze, 0.0001);
  const spanY = Math.max(north - south, 0.0001);
  const scale = Math.min((DRAWING_WIDTH - 2 * margin) / spanX, (height - 2 * margin) / spanY);
  const left = (DRAWING_WIDTH - spanX * scale) / 2;
  const top = (height - spanY * scale) / 2;
  const place = ([lng, lat]: LngLat): [number, number] => [
    left + (lng - west) * squeeze * scale,
    height - top - (lat - south) * scale,
  ];
  const step = (point: LngLat) => {
    const [x, y] = place(point);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  };
  const path = parts.map((part) => `M${part.map(step).join(' L')}`).join(' ');
  return { height, path, start: place(points[0] as LngLat), end: place(points.at(-1) as LngLat) };
}

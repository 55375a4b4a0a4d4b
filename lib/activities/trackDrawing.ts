import { boundsOf } from '@/lib/geo';
import type { TracePoint } from './trace';

export interface TrackDrawing {
  /** One SVG path for each section of two or more points. */
  paths: string[];
  /** Sections of a single point. */
  dots: Place[];
  start: Place;
  end: Place;
}

type Place = [x: number, y: number];

const MARGIN = 9;
// Used as the extent of a track that never moves, since its own is 0.
const MIN_SPAN_DEG = 0.001;

const write = (places: Place[]) => places.map(([x, y]) => `${x.toFixed(1)},${y.toFixed(1)}`).join(' ');
const between = ([x1, y1]: Place, [x2, y2]: Place): Place => [(x1 + x2) / 2, (y1 + y2) / 2];

/**
 * Smooths the line. Each curve runs from one midpoint to the next and bends towards the point between them.
 */
function smoothPath(places: Place[]): string {
  const [first, second] = places as [Place, Place];
  const curves = places
    .slice(1, -1)
    .map((place, at) => ` Q${write([place, between(place, places[at + 2] as Place)])}`);
  return `M${write([first])} L${write([between(first, second)])}${curves.join('')} L${write([places.at(-1)!])}`;
}

/** A track fitted into a square, north up. Null when there is no line to draw. */
export function drawTrack(
  points: TracePoint[],
  segments: TracePoint[][] | null,
  size: number,
): TrackDrawing | null {
  const sections = (segments?.length ? segments : [points]).filter((section) => section.length > 0);
  const all = sections.flat();
  if (all.length < 2) return null;
  const [west, south, east, north] = boundsOf(all.map(([lat, lng]) => [lng, lat]))!;
  const squeeze = Math.cos((((south + north) / 2) * Math.PI) / 180);
  const spanY = north - south || MIN_SPAN_DEG;
  const spanX = (east - west || MIN_SPAN_DEG) * squeeze;
  const inner = size - 2 * MARGIN;
  const scale = Math.min(inner / spanX, inner / spanY);
  const left = MARGIN + (inner - spanX * scale) / 2;
  const bottom = size - MARGIN - (inner - spanY * scale) / 2;
  const place = ([lat, lng]: TracePoint): Place => [
    left + (lng - west) * squeeze * scale,
    bottom - (lat - south) * scale,
  ];
  const placed = sections.map((section) => section.map(place));
  return {
    paths: placed.filter((section) => section.length >= 2).map(smoothPath),
    dots: placed.filter((section) => section.length === 1).map(([dot]) => dot as Place),
    start: placed[0]![0] as Place,
    end: placed.at(-1)!.at(-1) as Place,
  };
}

import { Refusal } from '../core/http';
import type { TrackPoint } from './track';

const STEP_MS = 10_000;

const attribute = (tag: string, name: string) =>
  Number(new RegExp(`\\s${name}\\s*=\\s*["']([^"']+)["']`).exec(tag)?.[1] ?? Number.NaN);
const inside = (text: string, name: string) =>
  new RegExp(`<(?:\\w+:)?${name}\\b[^>]*>([^<]*)<`).exec(text)?.[1]?.trim();

/** The points of a GPX file, of its track or else its route. A plan has no times: it gets an even pace. */
export function readGpx(file: string): TrackPoint[] {
  const name = /<trkpt\b/.test(file) ? 'trkpt' : 'rtept';
  const startMs = Date.now();
  const track: TrackPoint[] = [];
  let from = 0;
  for (const match of file.matchAll(new RegExp(`<${name}\\b([^>]*?)(/>|>([\\s\\S]*?)</${name}>)`, 'g'))) {
    const [whole, tag = '', , content = ''] = match;
    const [lat, lng] = [attribute(tag, 'lat'), attribute(tag, 'lon')];
    const time = Date.parse(inside(content, 'time') ?? '');
    const ele = Number(inside(content, 'ele') ?? Number.NaN);
    const hr = Number(inside(content, 'hr') ?? Number.NaN);
    const isBreak = track.length > 0 && file.slice(from, match.index).includes('</trkseg>');
    from = match.index + whole.length;
    if (!(Math.abs(lat) <= 90) || !(Math.abs(lng) <= 180)) continue;
    track.push({
      lat,
      lng,
      ele: Number.isFinite(ele) ? ele : null,
      time,
      ...(hr > 0 && { hr }),
      ...(isBreak && { segmentBreak: true as const }),
    });
  }
  if (track.length < 2) throw new Refusal(422, 'This file holds no route. Choose a GPX file with a track.');
  // Clocks are set right on the way, and some points have no time.
  const first = track.find(({ time }) => !Number.isNaN(time))?.time;
  let latest = first ?? startMs;
  for (const [at, point] of track.entries()) {
    latest = first === undefined ? startMs + at * STEP_MS : Math.max(latest, point.time || latest);
    point.time = latest;
  }
  return track;
}

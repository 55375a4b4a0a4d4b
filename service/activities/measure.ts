import { metresBetween } from '../country/ways';
import type { TrackPoint } from './track';

/** Satellites and barometers wander up and down by as much while a walker stands still. */
const HEIGHT_NOISE_M = 4;

/**
 * How far each point of a track lies above the one before, or below it, without that wandering: what lies between two
 * heights that differ for certain is shared out evenly. Nothing is known of a gap.
 */
export function climbsOf(track: readonly TrackPoint[]): number[] {
  const climbs = track.map(() => 0);
  let known: { at: number; ele: number } | null = null;
  for (const [at, { ele, segmentBreak }] of track.entries()) {
    if (segmentBreak) known = null;
    if (ele === null) continue;
    known ??= { at, ele };
    const climb = ele - known.ele;
    if (Math.abs(climb) < HEIGHT_NOISE_M) continue;
    climbs.fill(climb / (at - known.at), known.at + 1, at + 1);
    known = { at, ele };
  }
  return climbs;
}

/** What a recorded track measures. Gaps in it count for nothing but time. */
export function measureTrack(track: readonly TrackPoint[]) {
  const climbs = climbsOf(track);
  let [distanceM, ascentM, descentM] = [0, 0, 0];
  for (const [at, { lat, lng, segmentBreak }] of track.entries()) {
    const before = track[at - 1];
    if (before && !segmentBreak) distanceM += metresBetween([before.lng, before.lat], [lng, lat]);
    ascentM += Math.max(0, climbs[at]!);
    descentM += Math.max(0, -climbs[at]!);
  }
  return {
    distanceM: Math.round(distanceM),
    ascentM: Math.round(ascentM),
    descentM: Math.round(descentM),
    durationSecs: track.length > 0 ? Math.round((track.at(-1)!.time - track[0]!.time) / 1000) : 0,
  };
}

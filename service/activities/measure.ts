import { metresBetween } from '../country/ways';
import type { TrackPoint } from './track';

/** Satellites and barometers wander up and down by as much while a walker stands still. */
const HEIGHT_NOISE_M = 4;

/** What a recorded track measures. Gaps in it count for nothing but time. */
export function measureTrack(track: readonly TrackPoint[]) {
  let [distanceM, ascentM, descentM] = [0, 0, 0];
  let level: number | null = null;
  for (const [at, { lat, lng, ele, segmentBreak }] of track.entries()) {
    const before = track[at - 1];
    if (before && !segmentBreak) distanceM += metresBetween([before.lng, before.lat], [lng, lat]);
    if (ele === null) continue;
    level ??= ele;
    if (Math.abs(ele - level) < HEIGHT_NOISE_M) continue;
    if (ele > level) ascentM += ele - level;
    else descentM += level - ele;
    level = ele;
  }
  return {
    distanceM: Math.round(distanceM),
    ascentM: Math.round(ascentM),
    descentM: Math.round(descentM),
    durationSecs: track.length > 0 ? Math.round((track.at(-1)!.time - track[0]!.time) / 1000) : 0,
  };
}

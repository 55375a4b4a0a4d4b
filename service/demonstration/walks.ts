import { measureTrack } from '../activities/measure';
import { suggestName } from '../activities/names';
import { addActivity } from '../activities/store';
import type { TrackPoint } from '../activities/track';
import type { Columns, Database } from '../core/database';
import { metresBetween } from '../country/distances';
import type { Walk } from './content';

/** A place on a walk: latitude, longitude, metres above the sea. */
export type Place = [lat: number, lng: number, ele: number];

const HOUR_MS = 60 * 60_000;
const DAY_MS = 24 * HOUR_MS;
const USUAL_START = 9.5;
const ALL_ARE_HOME_MS = 18 * HOUR_MS;

export function addWalk(
  database: Database,
  { daysAgo, atHour = USUAL_START, type, fells, description, isPrivate, way }: Omit<Walk, 'by'>,
  userId: number,
  more?: Columns,
) {
  // A new day only begins at 18:00 here, so that today's walks are already over.
  const today = Math.floor((Date.now() - ALL_ARE_HOME_MS) / DAY_MS) * DAY_MS;
  const startMs = today - daysAgo * DAY_MS + atHour * HOUR_MS;
  const track = walk(way, startMs, type.includes('running'));
  return addActivity(
    database,
    {
      userId,
      name: suggestName(type, startMs, fells),
      description,
      activityType: type,
      isPrivate: isPrivate === true,
      fells,
      track,
      ...measureTrack(track),
    },
    more,
  );
}

const STEP_M = 30;
const PACE_MPS = 1.1;
const CLIMB_SECONDS_PER_M = 5;
const RUN_IS_FASTER = 2.2;

/** A made-up GPS recording along a route. */
export function walk(way: Place[], startMs: number, isRun = false): TrackPoint[] {
  const track: TrackPoint[] = [];
  let time = startMs;
  for (const [at, [lat, lng, ele]] of way.slice(0, -1).entries()) {
    const [nextLat, nextLng, nextEle] = way[at + 1]!;
    const steps = Math.ceil(metresBetween([lng, lat], [nextLng, nextLat]) / STEP_M);
    for (let step = 0; step < steps; step++) {
      const done = step / steps;
      // Paths wind between two places, but less when the places are close together.
      const bend = 0.0004 * Math.min(1, steps / 20) * Math.sin(done * Math.PI) * Math.sin(done * 9 + at);
      track.push({
        lat: round(lat + done * (nextLat - lat) + bend, 6),
        lng: round(lng + done * (nextLng - lng) + bend, 6),
        ele: round(ele + done * (nextEle - ele), 1),
        time,
        accuracy: 5,
      });
      const climbM = Math.max(0, nextEle - ele) / steps;
      const seconds = STEP_M / PACE_MPS + climbM * CLIMB_SECONDS_PER_M;
      time += 1000 * Math.round(isRun ? seconds / RUN_IS_FASTER : seconds);
    }
  }
  return track;
}

const round = (value: number, digits: number) => Number(value.toFixed(digits));

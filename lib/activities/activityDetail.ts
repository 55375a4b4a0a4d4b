import { asObject, isObject, readAmount } from '@/lib/api/read';
import {
  flag,
  id,
  listOf,
  named,
  type Read,
  recordReader,
  text,
  unlessFalse,
  written,
} from '@/lib/api/record';
import type { LngLat } from '@/lib/geo';
import { parseRouteLine } from '@/lib/routes/routePayload';
import { readFells, readWaypoints } from './activityPlaces';

export interface RouteLine {
  line: LngLat[];
}

const MOST_ENTRIES = 1000;
const MOST_SETTINGS = 64;

/** The service writes some figures as it would show them, and has several words for nothing. */
function safeOptionalDisplayString(value: unknown, limit: number): string | null {
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'boolean') return null;
  const shown = String(value).trim().slice(0, limit);
  return /^(?:|null|undefined|nan|n\/a|-)$/i.test(shown) ? null : shown;
}

export function normaliseRoutePayload(value: unknown): RouteLine | null {
  const line = parseRouteLine(value);
  return line.length >= 2 ? { line } : null;
}

export const readInnerRoute = (value: unknown) =>
  isObject(value) ? { waypoints: readWaypoints(value.waypoints) } : null;

const readParticipant = recordReader({ id, name: written(500, 'Explorer'), image: text(4096) }, 'id');

const readSettings = (value: unknown): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(asObject(value))
      .filter((entry): entry is [string, boolean] => typeof entry[1] === 'boolean')
      .slice(0, MOST_SETTINGS),
  );

/**
 * An activity or a planned route as its own page has it, from the service or from the phone's copy. Lengths and heights
 * are metres, times seconds.
 */
export const normaliseActivityDetail = recordReader(
  {
    id,
    name: named('Untitled activity'),
    description: text(100_000, ''),
    activityType: written(100, 'hiking'),
    /** Where it came from: "stitch", "journal", "strava:" and a number. */
    sourceId: text(500),
    startTime: text(100),
    createdAt: text(100, ''),
    /** Of a kilometre, as the service writes it. */
    pace: (value) => safeOptionalDisplayString(value, 100),
    distance: readAmount,
    ascent: readAmount,
    descent: readAmount,
    duration: readAmount,
    isOwner: flag,
    isPrivate: flag,
    /** False for a planned route. */
    completed: unlessFalse,
    /** Planned by the shortest way. */
    shortestRoute: flag,
    /** Of a planned route. */
    difficulty: text(50),
    recordedLive: flag,
    hasGpx: flag,
    durationSecs: readAmount,
    /** Sent back with changes, which the service refuses when somebody else was quicker. */
    updatedAt: text(100),
    visibilitySettings: readSettings,
    viewerId: id,
    mapPoints: normaliseRoutePayload,
    waypoints: readWaypoints,
    route: readInnerRoute,
    participants: listOf(MOST_ENTRIES, readParticipant),
    baggedFells: readFells,
    taggedFells: readFells,
    user: recordReader({ id, name: named('Scarrowden member'), image: text(4096) }),
  },
  'id',
);

export type ActivityDetail = Read<typeof normaliseActivityDetail>;

import { asObject, isObject, readNonNegative } from '@/lib/api/read';
import {
  id,
  isNotFalse,
  isTrue,
  listOf,
  named,
  type Read,
  rawText,
  recordReader,
  text,
} from '@/lib/api/record';
import type { LngLat } from '@/lib/geo';
import { parseRouteLine } from '@/lib/routes/routePayload';
import { readFells, readWaypoints } from './activityPlaces';

export interface RouteLine {
  line: LngLat[];
}

const MAX_ENTRIES = 1000;
const MAX_SETTINGS = 64;

/** The service sends some figures as display text, and has several texts for "no value". */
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

const readParticipant = recordReader({ id, name: rawText(500, 'Explorer'), image: text(4096) }, 'id');

const readSettings = (value: unknown): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(asObject(value))
      .filter((entry): entry is [string, boolean] => typeof entry[1] === 'boolean')
      .slice(0, MAX_SETTINGS),
  );

/**
 * An activity or a planned route with all that its own page needs, from the service or from the phone's copy.
 * Distances and heights are in metres, durations in seconds.
 */
export const normaliseActivityDetail = recordReader(
  {
    id,
    name: named('Untitled activity'),
    description: text(100_000, ''),
    activityType: rawText(100, 'hiking'),
    /** Where it came from: "stitch", "journal", or "strava:" followed by a number. */
    sourceId: text(500),
    startTime: text(100),
    createdAt: text(100, ''),
    /** Time per kilometre, as the service formats it. */
    pace: (value) => safeOptionalDisplayString(value, 100),
    distance: readNonNegative,
    ascent: readNonNegative,
    descent: readNonNegative,
    duration: readNonNegative,
    isOwner: isTrue,
    isPrivate: isTrue,
    /** False for a planned route. */
    completed: isNotFalse,
    /** The route was planned with the priority "shortest", not "trail". */
    shortestRoute: isTrue,
    recordedLive: isTrue,
    hasGpx: isTrue,
    durationSecs: readNonNegative,
    /** Sent back with every change. The service refuses the change if the activity has been updated since. */
    updatedAt: text(100),
    visibilitySettings: readSettings,
    viewerId: id,
    mapPoints: normaliseRoutePayload,
    waypoints: readWaypoints,
    route: readInnerRoute,
    participants: listOf(MAX_ENTRIES, readParticipant),
    baggedFells: readFells,
    taggedFells: readFells,
    user: recordReader({ id, name: named('Scarrowden member'), image: text(4096) }),
  },
  'id',
);

export type ActivityDetail = Read<typeof normaliseActivityDetail>;

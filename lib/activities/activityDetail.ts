import {
  asObject,
  cutText,
  isObject,
  type JsonObject,
  readAmount,
  readId,
  readRecords,
} from '@/lib/api/read';
import type { LngLat } from '@/lib/maps/geo';
import { parseRouteLine } from '@/lib/routes/routePayload';
import { type ActivityFell, type ActivityWaypoint, readFells, readWaypoints } from './activityPlaces';

export interface RouteLine {
  line: LngLat[];
}

interface Participant {
  id: string;
  name: string;
  image: string | null;
}

/** An activity or a planned route as its own page has it. Lengths and heights are metres, times seconds. */
export interface ActivityDetail {
  id: string;
  name: string;
  description: string;
  activityType: string;
  /** Where it came from: "stitch", "journal", "strava:" and a number. */
  sourceId: string | null;
  startTime: string | null;
  createdAt: string;
  /** Of a kilometre, as the service writes it. */
  pace: string | null;
  distance: number;
  ascent: number;
  descent: number;
  duration: number;
  isOwner: boolean;
  isPrivate: boolean;
  /** False for a planned route. */
  completed: boolean;
  recordedLive: boolean;
  hasGpx: boolean;
  durationSecs: number;
  /** Sent back with changes, which the service refuses when somebody else was quicker. */
  updatedAt: string | null;
  visibilitySettings: Record<string, boolean>;
  viewerId: string | null;
  mapPoints: RouteLine | null;
  waypoints: ActivityWaypoint[];
  route: { waypoints: ActivityWaypoint[] } | null;
  participants: Participant[];
  baggedFells: ActivityFell[];
  taggedFells: ActivityFell[];
  user: { id: string | null; name: string; image: string | null } | null;
}

const MOST_ENTRIES = 1000;
const MOST_SETTINGS = 64;

/** The service writes some figures as it would show them, and has several words for nothing. */
function readShownText(value: unknown, limit: number): string | null {
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'boolean') return null;
  const text = String(value).trim().slice(0, limit);
  return /^(?:|null|undefined|nan|n\/a|-)$/i.test(text) ? null : text;
}

export function readRouteLine(value: unknown): RouteLine | null {
  const line = parseRouteLine(value);
  return line.length >= 2 ? { line } : null;
}

export const readInnerRoute = (value: unknown) =>
  isObject(value) ? { waypoints: readWaypoints(value.waypoints) } : null;

function readParticipant({ id, name, image }: JsonObject): Participant | null {
  const personId = readId(id, 200);
  if (!personId) return null;
  return {
    id: personId,
    name: typeof name === 'string' ? name.slice(0, 500) : 'Explorer',
    image: cutText(image, 4096),
  };
}

const readOwner = ({ id, name, image }: JsonObject) => ({
  id: readId(id, 200),
  name: cutText(name, 500)?.trim() || 'Scarrowden member',
  image: cutText(image, 4096),
});

const readSettings = (value: unknown): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(asObject(value))
      .filter((entry): entry is [string, boolean] => typeof entry[1] === 'boolean')
      .slice(0, MOST_SETTINGS),
  );

/** The service's reply, or a copy that the phone has kept. Null without an id. */
export function normaliseActivityDetail(raw: unknown): ActivityDetail | null {
  const activity = asObject(raw);
  const id = readId(activity.id, 200);
  if (!id) return null;
  return {
    id,
    name: cutText(activity.name, 500)?.trim() || 'Untitled activity',
    description: cutText(activity.description, 100_000) ?? '',
    activityType: typeof activity.activityType === 'string' ? activity.activityType.slice(0, 100) : 'hiking',
    sourceId: cutText(activity.sourceId, 500),
    startTime: cutText(activity.startTime, 100),
    createdAt: cutText(activity.createdAt, 100) ?? '',
    pace: readShownText(activity.pace, 100),
    distance: readAmount(activity.distance),
    ascent: readAmount(activity.ascent),
    descent: readAmount(activity.descent),
    duration: readAmount(activity.duration),
    isOwner: activity.isOwner === true,
    isPrivate: activity.isPrivate === true,
    completed: activity.completed !== false,
    recordedLive: activity.recordedLive === true,
    hasGpx: activity.hasGpx === true,
    durationSecs: readAmount(activity.durationSecs),
    updatedAt: cutText(activity.updatedAt, 100),
    visibilitySettings: readSettings(activity.visibilitySettings),
    viewerId: readId(activity.viewerId, 200),
    mapPoints: readRouteLine(activity.mapPoints),
    waypoints: readWaypoints(activity.waypoints),
    route: readInnerRoute(activity.route),
    participants: readRecords(activity.participants, MOST_ENTRIES, readParticipant),
    baggedFells: readFells(activity.baggedFells),
    taggedFells: readFells(activity.taggedFells),
    user: isObject(activity.user) ? readOwner(activity.user) : null,
  };
}

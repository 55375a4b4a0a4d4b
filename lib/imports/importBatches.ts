import {
  asObject,
  boundedObjectArray,
  isObject,
  type JsonObject,
  parseJson,
  readId,
  readNonNegative,
  readText,
  readTime,
} from '@/lib/api/read';
import { mapConcurrently } from '@/lib/async';

/** A finished import with the activities that it made. */
export interface ImportBatch {
  id: string;
  routeIds: number[];
  source: 'GPX' | 'Strava';
  createdAt: string | null;
}

export interface ImportedActivityRow {
  id: number;
  name: string;
  distanceKm: number;
  startTime: string | null;
  /** "removed" is final. After "failed", another try may work. */
  status: 'available' | 'removed' | 'failed';
}

const PAGE_SIZE = 50;
/** The most activities that the user can select for one import. */
const MAX_ACTIVITIES = 5000;
const MAX_JSON_LENGTH = 100_000;
const ROWS_AT_ONCE = 3;

export function positiveImportId(value: unknown): string | null {
  if (typeof value !== 'number' && typeof value !== 'string') return null;
  const text = String(value).trim();
  return /^[1-9]\d*$/.test(text) && Number.isSafeInteger(Number(text)) ? text : null;
}

export const validImportJobId = (value: unknown): string | null =>
  typeof value === 'string' && /^[\w-]{1,64}$/.test(value) ? value : null;

function readRouteIds(value: unknown): number[] {
  if (!Array.isArray(value) || value.length > MAX_ACTIVITIES) return [];
  return [...new Set(value.map(positiveImportId).filter((id) => id !== null))].map(Number);
}

function readDate(value: unknown): string | null {
  const time = typeof value === 'string' && value.length <= 100 ? readTime(value) : null;
  return time === null ? null : new Date(time).toISOString();
}

const readJson = (value: unknown): unknown =>
  typeof value === 'string' && value.length <= MAX_JSON_LENGTH ? parseJson(value) : undefined;

/**
 * How many activities a notification needs to count as an import. An "activity_complete" with only one leads
 * straight to that activity.
 */
const MIN_ACTIVITIES = new Map<unknown, number>([
  ['import_complete', 1],
  ['activity_complete', 2],
]);

export function normaliseImportBatches(notifications: unknown): ImportBatch[] {
  return boundedObjectArray(notifications, PAGE_SIZE).flatMap(({ id: sentId, type, metadata, createdAt }) => {
    const { routeIds: sentIds, source } = asObject(readJson(metadata));
    const [id, routeIds] = [positiveImportId(sentId), readRouteIds(sentIds)];
    if (!id || routeIds.length < (MIN_ACTIVITIES.get(type) ?? Infinity)) return [];
    return { id, routeIds, source: source === 'gpx' ? 'GPX' : 'Strava', createdAt: readDate(createdAt) };
  });
}

export function normaliseImportJob(job: unknown): ImportBatch | null {
  if (!isObject(job)) return null;
  const [id, routeIds] = [validImportJobId(readId(job.id)), readRouteIds(readJson(job.resultIds))];
  const isOver = job.status === 'done' || job.status === 'dismissed';
  if (!id || routeIds.length === 0 || !isOver) return null;
  const source = job.type === 'strava' ? 'Strava' : 'GPX';
  return { id, routeIds, source, createdAt: readDate(job.completedAt) };
}

const NOT_LOADED = { distanceKm: 0, startTime: null };

export const removedRow = (id: number): ImportedActivityRow => ({
  id,
  name: 'Activity no longer available',
  ...NOT_LOADED,
  status: 'removed',
});

function readRow(id: number, { status, body }: { status: number; body?: unknown }): ImportedActivityRow {
  const failed = { id, name: 'Activity could not be loaded', ...NOT_LOADED, status: 'failed' } as const;
  if (status === 403 || status === 404) return removedRow(id);
  const reply = asObject(body);
  const activity: JsonObject = isObject(reply.activity) ? reply.activity : reply;
  const isOwn = positiveImportId(activity.id) === String(id) && activity.isOwner === true;
  if (status < 200 || status > 299 || !isOwn) return failed;
  return {
    id,
    name: readText(activity.name, 200) ?? 'Untitled activity',
    distanceKm: readNonNegative(activity.distance) / 1000,
    startTime: readDate(activity.startTime),
    status: 'available',
  };
}

/** Loads the rows of these activities in order, a few requests at a time. A failed one gets a row, too. */
export async function loadImportedActivityRows(
  ids: readonly number[],
  fetchOne: (id: number) => Promise<{ status: number; body?: unknown }>,
  signal: AbortSignal,
): Promise<ImportedActivityRow[]> {
  const rows = await mapConcurrently(ids, ROWS_AT_ONCE, async (id) =>
    signal.aborted ? null : readRow(id, await fetchOne(id).catch(() => ({ status: 0 }))),
  );
  return rows.filter((row) => row !== null);
}

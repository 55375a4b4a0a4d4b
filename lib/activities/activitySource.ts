import { ApiError } from '@/lib/api/client';
import { asObject, isObject } from '@/lib/api/read';
import { activityEdits } from '@/lib/changes/activityEdits';
import { fetchJsonAsUser, fetchJsonAsVisitor } from '@/lib/session/asUser';
import { createSignal } from '@/lib/signal';
import { currentAccountStorageOwner, readSessionToken } from '@/lib/storage/accountKeys';
import {
  deleteCachedActivityDetail,
  readCachedActivityDetail,
  updateCachedActivityDetail,
} from './activityCache';
import { type ActivityDetail, normaliseActivityDetail } from './activityDetail';
import {
  type ActivityMediaItem,
  type ActivityRecords,
  normaliseActivityContext,
  normaliseActivityForecast,
  normaliseActivityMedia,
  normaliseActivityWeather,
} from './activityParts';
import { normaliseActivityGpxStats } from './gpxStats';
import { activityPath } from './requests';

/** Reads the activity in a reply. Some replies wrap it in an `activity` field. */
export const readActivityReply = (reply: unknown): ActivityDetail | null =>
  normaliseActivityDetail(asObject(reply).activity ?? reply);

const NO_PARTS: ActivityRecords = { gpx: null, weather: null, forecast: null, photos: [], context: null };

const lineOf = ({ mapPoints }: ActivityDetail) => JSON.stringify(mapPoints);

const isRefusal = (error: unknown) =>
  error instanceof ApiError && (error.status === 403 || error.status === 404);

/**
 * Loads what an activity's page shows, from the service or from the phone's copy. The copy is written only
 * once per load, when all requests have finished: serialising a long walk takes longer than showing it.
 */
export function createActivitySource(id: string) {
  let record: ActivityDetail | null = null;
  let parts = NO_PARTS;
  let underWay = 0;
  let hasNews = false;
  const owner = currentAccountStorageOwner();
  let saved = readCachedActivityDetail(id).catch(() => null);
  const partsOutdated = createSignal();

  /** Writes the copy, unless another account has signed in meanwhile. */
  async function keep() {
    if (!record || !hasNews || (await currentAccountStorageOwner()) !== (await owner)) return;
    hasNews = false;
    await updateCachedActivityDetail(id, { ...parts, activity: record });
  }

  async function keepWhenDone<Result>(load: Promise<Result>): Promise<Result> {
    underWay += 1;
    try {
      return await load;
    } finally {
      underWay -= 1;
      if (underWay === 0) void keep();
    }
  }

  async function loadRecord(signal: AbortSignal): Promise<ActivityDetail> {
    const token = await readSessionToken();
    const receive = activityEdits.startLoad();
    try {
      const reply = await (token ? fetchJsonAsUser : fetchJsonAsVisitor)(activityPath(id), { signal });
      const activity = readActivityReply(reply);
      if (!activity) throw new Error('Scarrowden could not load this activity. Please try again.');
      receive([activity]);
      const planBefore = activity.completed ? null : (record ?? (await saved)?.activity);
      if (planBefore && lineOf(planBefore) !== lineOf(activity)) {
        // The plan was corrected on another device. Its parts still contain the old line.
        forget();
        partsOutdated.emit();
      }
      record = activity;
      hasNews = true;
      return activity;
    } catch (error) {
      // Only a refusal with a token counts. Without one, it doesn't tell what the user may see.
      if (token && isRefusal(error)) {
        record = null;
        void deleteCachedActivityDetail(id);
      }
      throw error;
    }
  }

  /** A part that doesn't arrive, or can't be read, keeps its last value. */
  async function loadParts(signal: AbortSignal): Promise<ActivityRecords> {
    if (parts === NO_PARTS) parts = (await saved) ?? NO_PARTS;
    const token = await readSessionToken();
    let failure: unknown;
    const ask = (part: string) =>
      fetchJsonAsVisitor(activityPath(id, part), { signal }).catch((error: unknown) => {
        failure = error;
      });
    const replies = await Promise.all([
      ask('/gpx-stats'),
      ask('/weather'),
      ask('/forecast'),
      ask('/photos'),
      token ? ask('/context') : undefined,
    ]);
    if (signal.aborted) throw new Error('The activity has been left.');
    // Fail when no part has arrived, so that the page asks again once there is signal.
    if (replies.every((reply) => reply === undefined)) throw failure;
    const [gpx, weather, forecast, photos, context] = replies;
    const coming = normaliseActivityForecast(forecast);
    parts = {
      gpx: normaliseActivityGpxStats(gpx) ?? parts.gpx,
      weather: normaliseActivityWeather(weather) ?? parts.weather,
      forecast: coming?.days.length ? coming : parts.forecast,
      photos: isObject(photos) ? normaliseActivityMedia(photos.photos) : parts.photos,
      context: normaliseActivityContext(context) ?? parts.context,
    };
    hasNews = true;
    return parts;
  }

  function forget() {
    record = null;
    parts = NO_PARTS;
    saved = Promise.resolve(null);
  }

  return {
    isPlan: () => record?.completed === false,
    savedRecord: async () => (await saved)?.activity ?? null,
    savedParts: async (): Promise<ActivityRecords | null> => saved,
    askRecord: (signal: AbortSignal) => keepWhenDone(loadRecord(signal)),
    askParts: (signal: AbortSignal) => keepWhenDone(loadParts(signal)),
    /** Called when a plan has another line, so that the old one isn't kept if the next load fails. */
    forget,
    /** Emits when the record of a plan has arrived with another line than before. */
    partsOutdated,
    /** Called when the user has deleted a photo. */
    keepPhotos(photos: ActivityMediaItem[]) {
      parts = { ...parts, photos };
      hasNews = true;
      void keep();
    },
  };
}

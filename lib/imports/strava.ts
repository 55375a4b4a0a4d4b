import {
  asNonEmptyText,
  asObject,
  asText,
  type JsonObject,
  readDateText,
  readNonNegative,
  readNumber,
  readPositiveId,
  readRecords,
} from '@/lib/api/read';
import { idAsText, isTrue, type Read, rawText, recordReader, text, trimmedText } from '@/lib/api/record';
import { isLatitude, isLongitude } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import { createPages } from '@/lib/ui/pages';
import { decodePolyline, type LatLng, touchesPark } from './parks';

const MAX_STRAVA_ACTIVITIES = 5000;

function readPlace(value: unknown): LatLng | null {
  const [lat, lng] = Array.isArray(value) ? value.map((each) => readNumber(each)) : [];
  return isLatitude(lat) && isLongitude(lng) ? [lat, lng] : null;
}

/** Whether an activity leads through a national park, or close by. */
function isInFellCountry({ map, start_latlng, end_latlng }: JsonObject): boolean {
  const line = decodePolyline(asText(asObject(map).summary_polyline) ?? '');
  const ends = [readPlace(start_latlng), readPlace(end_latlng)].filter((place) => place !== null);
  return touchesPark(line.length > 0 ? line : ends);
}

/** Reads one of the user's activities on Strava. The names with underscores are Strava's own. */
const readActivity = recordReader(
  {
    id: idAsText,
    name: trimmedText(500),
    /** Strava's name for the sport, such as "TrailRun". */
    sport_type: (value, { type }) => asNonEmptyText(value, 100) ?? asNonEmptyText(type, 100) ?? '',
    start_date: readDateText,
    /** Metres. */
    distance: readNonNegative,
    /** Metres. */
    total_elevation_gain: readNonNegative,
    /** Seconds. */
    moving_time: readNonNegative,
    /** Metres per second. */
    average_speed: readNonNegative,
    alreadyImported: isTrue,
    /** The imported copy in this app. */
    importedRoute: recordReader({ id: readPositiveId, name: text(500, 'Imported activity') }, 'id'),
    map: recordReader({ summary_polyline: rawText(200_000, '') }),
    /** Computed only once, since the screen needs it at every render. */
    isInPark: (_, activity) => isInFellCountry(activity),
  },
  'id',
  'name',
  'start_date',
);

export type StravaActivity = Read<typeof readActivity>;

/** `max` also counts activities that are left out because they can't be read. */
export const normaliseStravaActivities = (list: unknown, max = 100): StravaActivity[] =>
  readRecords(list, Math.min(max, MAX_STRAVA_ACTIVITIES), readActivity);

/** Shows activities as imported right after an import, until the list is loaded again. */
export const stravaEdits = createEdits<Pick<StravaActivity, 'alreadyImported' | 'importedRoute'>>();

/** The activities, the newest first. */
export const createStravaList = (pageSize: number) =>
  createPages<StravaActivity>({
    edits: stravaEdits,
    max: MAX_STRAVA_ACTIVITIES,
    async load(page, signal) {
      const reply = asObject(
        await fetchJsonAsUser(`/strava/activities?page=${page}&perPage=${pageSize}`, { signal }),
      );
      const items = normaliseStravaActivities(reply.activities, pageSize);
      const hasMore = items.length > 0 && (reply.hasMore === true || items.length >= pageSize);
      return { items, nextPage: hasMore ? page + 1 : null };
    },
  });

export type StravaList = ReturnType<typeof createStravaList>;

/** "TrailRun" gives "Trail Run". */
export const sportLabel = ({ sport_type }: StravaActivity): string =>
  sport_type.replace(/[A-Z]/g, ' $&').trim();

const SPORT_EMOJI = new Map([
  ['Walk', '🥾'],
  ['Hike', '🥾'],
  ['Snowshoe', '❄️'],
  ['RockClimbing', '🧗'],
  ['Kayaking', '🚣'],
  ['Swim', '🏊'],
]);

export const sportEmoji = ({ sport_type }: StravaActivity): string => SPORT_EMOJI.get(sport_type) ?? '🏃';

const DAY_MS = 86_400_000;

export const PERIODS = [
  { key: '30d', label: '30 days', days: 30 },
  { key: '90d', label: '90 days', days: 90 },
  { key: '1y', label: 'This year', days: 365 },
  { key: 'all', label: 'All time', days: Infinity },
] as const;

export interface StravaFilter {
  /** A sport's label, or "" for all. */
  sport: string;
  period: (typeof PERIODS)[number]['key'];
  hidesImported: boolean;
}

export function filterStravaActivities(
  activities: readonly StravaActivity[],
  { sport, period, hidesImported }: StravaFilter,
  now = Date.now(),
): StravaActivity[] {
  const { days } = PERIODS.find(({ key }) => key === period)!;
  return activities.filter(
    (activity) =>
      !(hidesImported && activity.alreadyImported) &&
      (!sport || sportLabel(activity).toLowerCase() === sport.toLowerCase()) &&
      Date.parse(activity.start_date) >= now - days * DAY_MS,
  );
}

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
  readText,
} from '@/lib/api/read';
import { isLatitude, isLongitude } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import { createPages } from '@/lib/ui/pages';
import { decodePolyline, type LatLng, touchesPark } from './parks';

/** One of the user's activities on Strava. */
export interface StravaActivity {
  /** A number, as text. */
  id: string;
  name: string;
  /** Strava's name for the sport, such as "TrailRun". */
  sport: string;
  startDate: string;
  /** Metres. */
  distance: number;
  ascent: number;
  /** Seconds. */
  movingTime: number;
  /** Metres per second. */
  averageSpeed: number;
  alreadyImported: boolean;
  /** The name of the imported copy in this app. */
  importedName: string | null;
  line: LatLng[];
  /** It leads through a national park, or close by. */
  isInPark: boolean;
}

const MAX_STRAVA_ACTIVITIES = 5000;

function readPlace(value: unknown): LatLng | null {
  const [lat, lng] = Array.isArray(value) ? value.map((each) => readNumber(each)) : [];
  return isLatitude(lat) && isLongitude(lng) ? [lat, lng] : null;
}

function readActivity(value: JsonObject): StravaActivity | null {
  const [id, name, startDate] = [
    readPositiveId(value.id),
    readText(value.name, 500),
    readDateText(value.start_date),
  ];
  if (!id || !name || !startDate) return null;
  const line = decodePolyline(asText(asObject(value.map).summary_polyline) ?? '');
  const ends = [readPlace(value.start_latlng), readPlace(value.end_latlng)].filter((place) => place !== null);
  const imported = asObject(value.importedRoute);
  return {
    id: String(id),
    name,
    sport: asNonEmptyText(value.sport_type, 100) ?? asNonEmptyText(value.type, 100) ?? '',
    startDate,
    distance: readNonNegative(value.distance),
    ascent: readNonNegative(value.total_elevation_gain),
    movingTime: readNonNegative(value.moving_time),
    averageSpeed: readNonNegative(value.average_speed),
    alreadyImported: value.alreadyImported === true,
    importedName: readPositiveId(imported.id)
      ? (asNonEmptyText(imported.name, 500) ?? 'Imported activity')
      : null,
    line,
    // Computed only once, since the screen needs it at every render.
    isInPark: touchesPark(line.length > 0 ? line : ends),
  };
}

const PAGE_SIZE = 25;

/** `max` also counts activities that are left out because they can't be read. */
export const normaliseStravaActivities = (list: unknown, max = 100): StravaActivity[] =>
  readRecords(list, Math.min(max, MAX_STRAVA_ACTIVITIES), readActivity);

/** Shows activities as imported right after an import, until the list is loaded again. */
export const stravaEdits = createEdits<Pick<StravaActivity, 'alreadyImported' | 'importedName'>>();

/** The activities, the newest first. */
export const createStravaList = () =>
  createPages<StravaActivity>({
    edits: stravaEdits,
    max: MAX_STRAVA_ACTIVITIES,
    async load(page, signal) {
      const reply = asObject(
        await fetchJsonAsUser(`/strava/activities?page=${page}&perPage=${PAGE_SIZE}`, { signal }),
      );
      // Activities without a name are left out, so count what was sent: there may be more behind them.
      const sent = Array.isArray(reply.activities) ? reply.activities.length : 0;
      const hasMore = sent > 0 && (reply.hasMore === true || sent >= PAGE_SIZE);
      return {
        items: normaliseStravaActivities(reply.activities, PAGE_SIZE),
        nextPage: hasMore ? page + 1 : null,
      };
    },
  });

export type StravaList = ReturnType<typeof createStravaList>;

/** "TrailRun" gives "Trail Run". */
export const sportLabel = ({ sport }: StravaActivity): string => sport.replace(/[A-Z]/g, ' $&').trim();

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
      Date.parse(activity.startDate) >= now - days * DAY_MS,
  );
}

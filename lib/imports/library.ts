import { normalizeActivityType } from '@/lib/activityTypes';
import { asNonEmptyText, asObject, readNonNegative, readTime } from '@/lib/api/read';
import { idAsText, isTrue, listOf, type Read, recordReader, text, trimmedText } from '@/lib/api/record';
import { activityEdits } from '@/lib/changes/activityEdits';
import { loadRouteLibrary } from '@/lib/routes/routeLibrary';
import { formatDuration, joinFacts, roundHalfUp } from '@/lib/ui/format';

const MAX_ITEMS = 10_000;
const MAX_FELLS = 500;

/** One of the user's activities, plans or deleted activities. */
const readItem = recordReader(
  {
    id: idAsText,
    name: trimmedText(500),
    activityType: text(100),
    /** Metres. */
    distance: readNonNegative,
    ascent: readNonNegative,
    /** Seconds. */
    duration: readNonNegative,
    createdAt: text(100),
    deletedAt: text(100),
    coverPhotoUrl: text(4096),
    isPrivate: isTrue,
    /** Names of the hills reached. */
    summitedFells: listOf(MAX_FELLS, (fell) => asNonEmptyText(fell.name, 500)),
    hasMap: (_, { mapPoints, line, route }) => Boolean(mapPoints || line || asObject(route).line),
  },
  'id',
  'name',
);

export type ActivityLibraryItem = Read<typeof readItem>;

export const normaliseLibraryRoutes = listOf(MAX_ITEMS, readItem);

export type LibrarySection = 'activities' | 'planned' | 'deleted';

export interface ActivityLibrary extends Record<LibrarySection, ActivityLibraryItem[]> {
  isImperial: boolean;
}

export async function loadActivityLibrary(signal?: AbortSignal): Promise<ActivityLibrary> {
  const receive = activityEdits.startLoad();
  const reply = asObject(await loadRouteLibrary({ signal }));
  const activities = normaliseLibraryRoutes(reply.completedRoutes);
  receive(activities);
  return {
    activities,
    planned: normaliseLibraryRoutes(reply.plannedRoutes),
    deleted: normaliseLibraryRoutes(reply.binRoutes),
    isImperial: reply.units === 'imperial',
  };
}

export const LIBRARY_SORTS = [
  { key: 'date-desc', label: 'Newest first' },
  { key: 'date-asc', label: 'Oldest first' },
  { key: 'dist-desc', label: 'Longest first' },
  { key: 'dist-asc', label: 'Shortest first' },
  { key: 'ascent-desc', label: 'Most ascent' },
  { key: 'name-asc', label: 'Name A–Z' },
] as const;

export type LibrarySort = (typeof LIBRARY_SORTS)[number]['key'];

const dateOf = ({ deletedAt, createdAt }: ActivityLibraryItem) => readTime(deletedAt || createdAt) ?? 0;
const byName = new Intl.Collator('en-GB');

const ORDERS: Record<LibrarySort, (a: ActivityLibraryItem, b: ActivityLibraryItem) => number> = {
  'date-desc': (a, b) => dateOf(b) - dateOf(a),
  'date-asc': (a, b) => dateOf(a) - dateOf(b),
  'dist-desc': (a, b) => b.distance - a.distance,
  'dist-asc': (a, b) => a.distance - b.distance,
  'ascent-desc': (a, b) => b.ascent - a.ascent,
  'name-asc': (a, b) => byName.compare(a.name, b.name),
};

export const itemType = ({ activityType }: ActivityLibraryItem) => normalizeActivityType(activityType);

interface LibraryFilter {
  section: LibrarySection;
  text: string;
  type: string;
  sort: LibrarySort;
}

/** Filters and sorts the items. The search looks at names and, for activities, also at the hills reached. */
export function filterLibrary(
  items: readonly ActivityLibraryItem[],
  { section, text, type, sort }: LibraryFilter,
): ActivityLibraryItem[] {
  const wanted = text.toLowerCase();
  return items
    .filter((item) => {
      const names = section === 'activities' ? [item.name, ...item.summitedFells] : [item.name];
      const isNamed = names.some((name) => name.toLowerCase().includes(wanted));
      return isNamed && (!type || itemType(item) === type);
    })
    .sort(ORDERS[sort]);
}

const MILE_M = 1609.344;
const FOOT_M = 0.3048;

/** Distance, ascent and duration. Those that are unknown are left out. */
export function itemFigures(
  { distance, ascent, duration }: ActivityLibraryItem,
  isImperial: boolean,
): string {
  const length = isImperial ? `${(distance / MILE_M).toFixed(2)} mi` : `${(distance / 1000).toFixed(2)} km`;
  const climb = isImperial ? `${roundHalfUp(ascent / FOOT_M)} ft` : `${roundHalfUp(ascent)} m`;
  return joinFacts([
    distance > 0 && length,
    ascent > 0 && `↑ ${climb}`,
    duration > 0 && formatDuration(duration),
  ]);
}

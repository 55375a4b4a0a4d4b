export interface ActivityTypeMeta {
  label: string;
  /** The label in the recorder's list of types. */
  recordingLabel: string;
  color: string;
  /** For estimating the steps from the distance. 0 for types where that makes no sense. */
  stepsPerKm: number;
}

const type = (
  label: string,
  color: string,
  stepsPerKm: number,
  recordingLabel = label,
): ActivityTypeMeta => ({
  label,
  recordingLabel,
  color,
  stepsPerKm,
});

export const ACTIVITY_TYPE_META = {
  hiking: type('Hiking', '#10b981', 1500),
  walking: type('Walking', '#3b82f6', 1400),
  running: type('Running', '#f43f5e', 1200),
  trail_running: type('Trail Running', '#f97316', 1300),
  dog_walk: type('Dog Walk', '#8b5cf6', 1400),
  canicross: type('Canicross', '#ec4899', 1200),
  indoor_climbing: type('Indoor Climbing', '#a78bfa', 0, 'Indoor Climb'),
  outdoor_climbing: type('Outdoor Climbing', '#34d399', 0, 'Outdoor Climb'),
  unknown: type('Activity', '#6366f1', 1400, 'Not sure yet'),
} as const satisfies Record<string, ActivityTypeMeta>;

export type ActivityTypeKey = keyof typeof ACTIVITY_TYPE_META;

export const RECORDING_ACTIVITY_TYPE_KEYS = Object.keys(ACTIVITY_TYPE_META) as readonly ActivityTypeKey[];

/** The types on foot, for which a route can be planned. */
export const ROUTING_ACTIVITY_TYPE_KEYS = [
  'hiking',
  'walking',
  'running',
  'trail_running',
  'dog_walk',
  'canicross',
] as const satisfies ActivityTypeKey[];

/** The types that a user can choose for a saved activity. */
export const EDITABLE_ACTIVITY_TYPE_KEYS = RECORDING_ACTIVITY_TYPE_KEYS.filter((key) => key !== 'unknown');

const OTHER_NAMES: Partial<Record<ActivityTypeKey, string[]>> = {
  trail_running: ['trail-running', 'trail-run', 'trail_run', 'trailrun', 'trailrunning', 'trail'],
  dog_walk: ['dog-walk', 'dogwalk'],
  running: ['run', 'virtual-run', 'virtualrun'],
  walking: ['walk'],
  hiking: ['hike', 'hikeing', 'fell-walk', 'fellwalk'],
  indoor_climbing: ['indoor-climbing', 'indoor-climb', 'indoorclimbing'],
  outdoor_climbing: ['outdoor-climbing', 'outdoor-climb', 'outdoorclimbing', 'rock-climbing', 'rockclimbing'],
  unknown: ['not-sure', 'not-sure-yet'],
};

const ACTIVITY_TYPE_ALIASES = new Map(
  RECORDING_ACTIVITY_TYPE_KEYS.flatMap((key) =>
    [key, ...(OTHER_NAMES[key] ?? [])].map((name) => [name, key] as const),
  ),
);

/** Reads an activity type in any spelling that occurs in older data. A missing one counts as hiking. */
export function normalizeActivityType(value: unknown): ActivityTypeKey {
  if (!value) return 'hiking';
  const name = String(value).trim().toLowerCase().replace(/\s+/g, '-');
  return ACTIVITY_TYPE_ALIASES.get(name) ?? 'unknown';
}

const metaOf = (value: unknown) => ACTIVITY_TYPE_META[normalizeActivityType(value)];

export const activityTypeLabel = (value: unknown): string => metaOf(value).label;
export const activityTypeRecordingLabel = (value: unknown): string => metaOf(value).recordingLabel;
export const activityTypeColor = (value: unknown): string => metaOf(value).color;

import { ACTIVITY_TYPE_META, type ActivityTypeKey, RECORDING_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import { formatDate } from '@/lib/ui/format';

/** An activity type as the recorder offers it. */
export interface RecordingActivityType {
  key: ActivityTypeKey;
  label: string;
  color: string;
  /** 0 hides the step count. */
  stepsPerKm: number;
}

// Grey, because the user hasn't decided yet.
const UNDECIDED_COLOUR = '#94a3b8';

export const RECORDING_ACTIVITY_TYPES: readonly RecordingActivityType[] = RECORDING_ACTIVITY_TYPE_KEYS.map(
  (key) => {
    const { recordingLabel, color, stepsPerKm } = ACTIVITY_TYPE_META[key];
    return { key, label: recordingLabel, color: key === 'unknown' ? UNDECIDED_COLOUR : color, stepsPerKm };
  },
);

/** Returns the type with this key, or the first type if there is none. */
export const recordingActivityType = (key: string | null | undefined): RecordingActivityType =>
  RECORDING_ACTIVITY_TYPES.find((type) => type.key === key) ?? RECORDING_ACTIVITY_TYPES[0]!;

/** What a recording is called until somebody names it: "Hiking — 17 Dec". */
export const defaultActivityName = ({ label }: RecordingActivityType): string =>
  `${label} — ${formatDate(new Date(), 'D MMM')}`;

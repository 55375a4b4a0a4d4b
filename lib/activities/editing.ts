import { type ActivityTypeKey, normalizeActivityType } from '@/lib/activityTypes';
import { formatDate } from '@/lib/ui/format';
import type { ActivityDetail } from './activityDetail';

export interface EditedMedia {
  id: number;
  url: string;
  caption: string | null;
  mediaType: string | null;
}

/** What the owner can show or hide. Keep the order: the settings are compared as JSON. */
const VISIBILITY_KEYS = [
  'distance',
  'ascent',
  'duration',
  'pace',
  'heartRate',
  'photos',
  'map',
  'allowGpxDownload',
] as const;

export type VisibilityKey = (typeof VISIBILITY_KEYS)[number];
type Visibility = Record<VisibilityKey, boolean>;

/** What "Save Changes" sends. */
export interface EditForm {
  name: string;
  description: string;
  activityType: ActivityTypeKey;
  isPrivate: boolean;
  /** "2027-03-01" and "09:30", in the phone's time zone. */
  date: string;
  time: string;
  visibility: Visibility;
  media: EditedMedia[];
}

const MAX_NAME_LENGTH = 100;
const MAX_CAPTION_LENGTH = 500;

/** The moment as an ISO date, or null if invalid. JavaScript alone would read 31 February as 3 March. */
export function parseActivityDateTime(date: string, time: string): string | null {
  if (!/^\d{4}-\d{2}-\d{2}$/.test(date) || !/^\d{2}:\d{2}$/.test(time)) return null;
  const moment = new Date(`${date}T${time}:00`);
  return formatDate(moment, 'YYYY-MM-DD HH:mm') === `${date} ${time}` ? moment.toISOString() : null;
}

export function editFormOf(activity: ActivityDetail, media: EditedMedia[]): EditForm {
  const { name, description, activityType, isPrivate, startTime, createdAt, visibilitySettings } = activity;
  const moment = [startTime || createdAt, new Date()].find((each) => formatDate(each) !== null);
  return {
    name,
    description,
    activityType: normalizeActivityType(activityType),
    isPrivate,
    date: formatDate(moment, 'YYYY-MM-DD')!,
    time: formatDate(moment, 'HH:mm')!,
    visibility: Object.fromEntries(
      VISIBILITY_KEYS.map((key) => [key, visibilitySettings[key] ?? true]),
    ) as Visibility,
    media,
  };
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** The fields of `form` whose values differ from those in `other`. */
export const changedFields = (form: EditForm, other: EditForm): Partial<EditForm> =>
  Object.fromEntries(
    Object.entries(form).filter(([field, value]) => !isSame(value, other[field as keyof EditForm])),
  );

const mediaSignature = (media: EditedMedia[]) => media.map(({ id, caption }) => [id, caption ?? '']);

/**
 * The body of the save request: everything that differs from `saved`. An invalid date gives a `startTime` of
 * null. It counts as a change, but can't be saved.
 */
export function changesToSave(form: EditForm, saved: EditForm) {
  const { name, description, isPrivate, activityType, date, time, visibility, media } = form;
  return {
    ...(name.trim() !== saved.name && { name: name.trim() }),
    ...(description !== saved.description && { description }),
    ...(isPrivate !== saved.isPrivate && { isPrivate }),
    ...(activityType !== saved.activityType && { activityType }),
    ...((date !== saved.date || time !== saved.time) && { startTime: parseActivityDateTime(date, time) }),
    // Both ends of a public route are always cut off, so that nobody's home shows.
    ...(!isSame(visibility, saved.visibility) && {
      visibilitySettings: { ...visibility, hideStartEnd: true },
    }),
    ...(!isSame(mediaSignature(media), mediaSignature(saved.media)) && {
      photoOrder: media.map(({ id }) => id),
      photoCaptions: media.map(({ id, caption }) => ({ id, caption: caption || null })),
    }),
  };
}

interface Edits {
  form: EditForm;
  saved: EditForm;
  /** Values whose save got no answer. The service may have them. */
  unanswered: Partial<EditForm>;
}

/**
 * Puts the user's unsaved changes on top of the activity's newest version. Null if one of these fields was
 * also changed elsewhere, to something else.
 */
export function rebaseEdits(newest: EditForm, { form, saved, unanswered }: Edits): EditForm | null {
  const rebased = { ...newest, ...changedFields(form, saved) };
  const sinceSaved = changesToSave(newest, saved);
  const sinceSent = changesToSave(newest, { ...saved, ...unanswered });
  // If the service has a value that was sent from here, nobody else has changed that field.
  const isFromElsewhere = (field: string) => field in sinceSaved && field in sinceSent;
  return Object.keys(changesToSave(rebased, newest)).some(isFromElsewhere) ? null : rebased;
}

export const hasChanges = (form: EditForm, saved: EditForm) =>
  Object.keys(changesToSave(form, saved)).length > 0;

/** The title and text of the alert to show when the form can't be saved, or null. */
export function problemWith({ name, date, time, media }: EditForm): [title: string, text: string] | null {
  const length = name.trim().length;
  if (length === 0 || length > MAX_NAME_LENGTH) {
    return ['Check the activity name', 'Use a name between 1 and 100 characters.'];
  }
  if (!parseActivityDateTime(date, time)) {
    return ['Check the date and time', 'Use the format YYYY-MM-DD for the date and HH:MM for the time.'];
  }
  if (media.some(({ caption }) => (caption?.length ?? 0) > MAX_CAPTION_LENGTH)) {
    return ['Caption too long', 'Photo and video captions must be 500 characters or fewer.'];
  }
  return null;
}

/** Swaps an item with its neighbour. At the ends of the list nothing happens. */
export function moveMedia(media: EditedMedia[], index: number, by: -1 | 1): EditedMedia[] {
  const [item, other] = [media[index], media[index + by]];
  if (!item || !other) return media;
  return media.with(index, other).with(index + by, item);
}

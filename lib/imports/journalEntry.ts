import { ROUTING_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import type { MemberSummary } from '@/lib/api/members';
import type { PickedFile } from '@/lib/files/pickedFiles';
import { appendFile } from '@/platform/formFile';
import type { JournalLocationResult, TaggedFell } from './journalPlaces';

export type JournalType = (typeof ROUTING_ACTIVITY_TYPE_KEYS)[number];

/** Walking comes first, because a journal entry may be about a short walk near home. */
export const JOURNAL_TYPES: readonly JournalType[] = [
  'walking',
  ...ROUTING_ACTIVITY_TYPE_KEYS.filter((key) => key !== 'walking'),
];

/** A day out as the user describes it, with or without a recorded file. */
export interface JournalEntry {
  title: string;
  body: string;
  /** The date as the user types it: year, month and day. */
  date: string;
  activityType: JournalType;
  /** Null until the account's default is known. */
  isPrivate: boolean | null;
  place: JournalLocationResult | null;
  fells: TaggedFell[];
  people: MemberSummary[];
}

const two = (value: number) => String(value).padStart(2, '0');

/** The date in the phone's time zone, not in UTC. */
export const localDateInputValue = (date = new Date()): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

export const newEntry = (): JournalEntry => ({
  title: '',
  body: '',
  date: localDateInputValue(),
  activityType: 'hiking',
  isPrivate: null,
  place: null,
  fells: [],
  people: [],
});

/** Whether the entry contains anything that the user would miss if it were lost. */
export function hasContent(entry: JournalEntry): boolean {
  // Ignore the privacy, since it may come from the account's default.
  const said = ({ title, body, ...rest }: JournalEntry) =>
    JSON.stringify({ ...rest, title: title.trim(), body: body.trim(), isPrivate: null });
  return said(entry) !== said(newEntry());
}

/** "Morning_Walk--Ridge.GPX" gives "Morning Walk Ridge". */
export const titleOfFile = (name: string): string =>
  name.replace(/\.(?:gpx|tcx|fit|zip)$/i, '').replace(/[_-]+/g, ' ');

const isChecked = (entry: JournalEntry) => entry.isPrivate !== false;

export const journalBody = (entry: JournalEntry) => ({
  title: entry.title.trim() || undefined,
  body: entry.body.trim(),
  date: entry.date,
  activityType: entry.activityType,
  locationName: entry.place?.name,
  locationLat: entry.place?.lat,
  locationLng: entry.place?.lng,
  taggedFells: entry.fells,
  participantIds: entry.people.map(({ id }) => id),
  isPrivate: isChecked(entry),
});

/** The form data of an upload: the file with the details of the entry. */
export async function uploadForm(entry: JournalEntry, file: PickedFile): Promise<FormData> {
  const form = new FormData();
  const { uri, name = 'activity', type = 'application/octet-stream' } = file;
  await appendFile(form, 'activityFile', { uri, name, type });
  const { place } = entry;
  const fields = {
    name: entry.title.trim(),
    description: entry.body.trim(),
    date: entry.date,
    activityType: entry.activityType,
    isPrivate: String(isChecked(entry)),
    ...(place && {
      locationName: place.name,
      locationLat: String(place.lat),
      locationLng: String(place.lng),
    }),
    taggedFells: JSON.stringify(entry.fells),
    participantIds: JSON.stringify(entry.people.map(({ id }) => id)),
  };
  for (const [field, value] of Object.entries(fields)) form.append(field, value);
  return form;
}

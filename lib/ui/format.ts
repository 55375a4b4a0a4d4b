import { readTime } from '@/lib/api/read';

/** Rounds halves up, and never gives -0, which would show as "-0". */
export const roundHalfUp = (value: number): number => Math.floor(value + 0.5) + 0;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** "12,345". */
export const formatCount = (value: number): string =>
  String(roundHalfUp(value)).replace(/\B(?=(\d{3})+$)/g, ',');

/** 999 gives "999", 12345 gives "12.3k". */
export const formatThousands = (value: number, from = 1000): string =>
  value < from ? String(roundHalfUp(value)) : `${(value / 1000).toFixed(1)}k`;

/** 59 gives "00:59", 3600 gives "1:00:00". */
export function formatTime(totalSeconds: number): string {
  const seconds = Math.max(0, Math.floor(totalSeconds));
  const hours = Math.floor(seconds / 3600);
  const rest = `${twoDigits(Math.floor(seconds / 60) % 60)}:${twoDigits(seconds % 60)}`;
  return hours > 0 ? `${hours}:${rest}` : rest;
}

/** Minutes and seconds of a pace or a recording: 424.6 gives "7:05", 3725 gives "62:05". */
export function formatMinutes(totalSeconds: number): string {
  const seconds = roundHalfUp(totalSeconds);
  return `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}`;
}

/** Replaces spaces with no-break spaces, so that the text never wraps. */
export const withNoBreakSpaces = (text: string): string => text.replaceAll(' ', '\u00a0');

/** Joins facts into one line, "12.3 km · 850 m", that only wraps between them. Missing facts are left out. */
export const joinFacts = (facts: readonly (string | false | null | undefined)[]): string =>
  facts.flatMap((fact) => (fact ? withNoBreakSpaces(fact) : [])).join(' · ');

/** "photo" for one, and "photos" for any other number. */
export const nounFor = (count: number, noun: string, nouns = `${noun}s`): string =>
  count === 1 ? noun : nouns;

/** "1 photo", "12 photos". */
export const countWithNoun = (count: number, noun: string, nouns?: string): string =>
  `${formatCount(count)} ${nounFor(count, noun, nouns)}`;

interface DurationForm {
  h?: string;
  m?: string;
  /** Rounds to the nearest minute, and writes "2h" instead of "2h 0m". */
  isRounded?: boolean;
}

/** "2h 5m", and "45m" below an hour. */
export function formatDuration(
  totalSeconds: number,
  { h = 'h', m = 'm', isRounded = false }: DurationForm = {},
): string {
  const total = isRounded ? roundHalfUp(totalSeconds / 60) : Math.floor(totalSeconds / 60);
  const [hours, minutes] = [Math.floor(total / 60), total % 60];
  if (hours === 0) return `${minutes}${m}`;
  return isRounded && minutes === 0 ? `${hours}${h}` : `${hours}${h} ${minutes}${m}`;
}

interface DistanceForm {
  /** The unit below one kilometre. With null, short distances are in kilometres, too. */
  m?: string | null;
  km?: string;
  /** For kilometres. Metres are always whole numbers. */
  decimals?: number;
}

/** "850 m" and "12.3 km". */
export const formatDistance = (
  metres: number,
  { m = ' m', km = ' km', decimals = 1 }: DistanceForm = {},
): string =>
  m !== null && metres < 1000 ? `${roundHalfUp(metres)}${m}` : `${(metres / 1000).toFixed(decimals)}${km}`;

/** The recorder's distances, where space is short: "850m" and "1.50km". */
export const formatDist = (metres: number): string =>
  formatDistance(metres, { m: 'm', km: 'km', decimals: 2 });

/** Below a megabyte in whole kilobytes, else in megabytes with one decimal. */
export const formatBytes = (bytes: number): string =>
  bytes >= 1_048_576 ? `${(bytes / 1_048_576).toFixed(1)} MB` : `${Math.max(0, Math.round(bytes / 1024))} KB`;

type Moment = string | number | Date | null | undefined;

// Not from `Intl`: newer systems write "Sept", which is too long for a column of three letters.
const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];
const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

const MINUTE_S = 60;
const HOUR_S = 3600;
const DAY_S = 86_400;

const PARTS: { [part: string]: (date: Date) => string } = {
  D: (date) => String(date.getDate()),
  DD: (date) => twoDigits(date.getDate()),
  MM: (date) => twoDigits(date.getMonth() + 1),
  MMM: (date) => MONTHS[date.getMonth()]!.slice(0, 3),
  MMMM: (date) => MONTHS[date.getMonth()]!,
  YYYY: (date) => String(date.getFullYear()),
  ddd: (date) => WEEKDAYS[date.getDay()]!.slice(0, 3),
  dddd: (date) => WEEKDAYS[date.getDay()]!,
  HH: (date) => twoDigits(date.getHours()),
  mm: (date) => twoDigits(date.getMinutes()),
  ss: (date) => twoDigits(date.getSeconds()),
};

function dateOf(moment: Moment): Date | null {
  const time = moment instanceof Date ? moment.getTime() : readTime(moment);
  return time === null || Number.isNaN(time) ? null : new Date(time);
}

/**
 * Formats a date in the phone's time zone: "D MMM YYYY" gives "5 Mar 2024", "dddd HH:mm" gives "Tuesday
 * 09:05". Null if it isn't a valid date.
 */
export function formatDate(moment: Moment, form = 'D MMM YYYY'): string | null {
  const date = dateOf(moment);
  return date && form.replace(/D{1,2}|M{2,4}|YYYY|d{3,4}|HH|mm|ss/g, (part) => PARTS[part]!(date));
}

interface AgeForm {
  /** Shown for less than a minute, and for times in the future. */
  now?: string;
  /** Added after the number and its unit. */
  ending?: string;
  /** From this many days on, the date is shown instead of the age. */
  dateFromDay?: number;
}

/** "5m ago", "3h ago" or "2d ago"; from `dateFromDay` on, "5 Mar". Null if it isn't a valid date. */
export function formatAge(
  moment: Moment,
  { now = 'just now', ending = ' ago', dateFromDay = Infinity }: AgeForm = {},
): string | null {
  const date = dateOf(moment);
  if (!date) return null;
  const seconds = Math.floor((Date.now() - date.getTime()) / 1000);
  if (seconds < MINUTE_S) return now;
  if (seconds >= dateFromDay * DAY_S) return formatDate(date, 'D MMM');
  const [unitS, unit] = seconds < HOUR_S ? [MINUTE_S, 'm'] : seconds < DAY_S ? [HOUR_S, 'h'] : [DAY_S, 'd'];
  return `${Math.floor(seconds / unitS)}${unit}${ending}`;
}

/** Calendar days from today, whatever the clocks do: -1 is yesterday. Null if it isn't a valid date. */
export function daysFromToday(moment: Moment, today: Date = new Date()): number | null {
  const date = dateOf(moment);
  const dayNumber = (day: Date) => Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) / DAY_S / 1000;
  return date && dayNumber(date) - dayNumber(today);
}

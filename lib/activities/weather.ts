import { daysFromToday, formatDate } from '@/lib/ui/format';
import type { ActivityForecastDay } from './activityParts';

const NAMES = new Map([
  [0, 'Today'],
  [1, 'Tomorrow'],
]);

/**
 * Noon of a day, by the phone's clock. JavaScript takes a date without a time for midnight UTC, which is still
 * the day before west of Greenwich.
 */
export const noonOf = (date: string) => `${date.slice(0, 10)}T12:00:00`;

/**
 * Leaves out days that have passed, by the phone's calendar. A forecast that was cached on Monday must not
 * pass for Thursday's weather.
 */
export const comingDays = (days: ActivityForecastDay[], today = new Date()) =>
  days.flatMap((day) => {
    const noon = noonOf(day.date);
    const distance = daysFromToday(noon, today);
    if (distance === null || distance < 0) return [];
    return { ...day, name: NAMES.get(distance) ?? formatDate(noon, 'ddd')! };
  });

export type WeatherKind =
  'sun' | 'sunAndCloud' | 'cloud' | 'wind' | 'drizzle' | 'rain' | 'snow' | 'lightning';

const BANDS: [upTo: number, kind: WeatherKind][] = [
  [1, 'sun'],
  [3, 'sunAndCloud'],
  [8, 'cloud'],
  [12, 'wind'],
  [15, 'drizzle'],
  [18, 'rain'],
  [27, 'snow'],
  [49, 'cloud'],
  [55, 'drizzle'],
  [65, 'rain'],
  [77, 'snow'],
  [82, 'rain'],
  [86, 'snow'],
];

/** The kind of weather for a weather code of the World Meteorological Organization. */
export const weatherKind = (code: number): WeatherKind =>
  BANDS.find(([upTo]) => code <= upTo)?.[1] ?? 'lightning';

import { asObject, asText, readNumber, readTime } from '@/lib/api/read';
import { type Read, recordReader } from '@/lib/api/record';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { roundHalfUp } from '@/lib/ui/format';

const MAX_HOURS = 400;
const MAX_DAYS = 32;
const HOUR_MS = 3_600_000;

const finiteNumber = (value: unknown) => readNumber(value) ?? 0;
const amount = (value: unknown) => Math.max(0, finiteNumber(value));
const share = (value: unknown) => Math.min(100, amount(value));

const validForecastTime = (value: unknown) => (readTime(asText(value)) === null ? null : asText(value));

const readHour = recordReader(
  {
    time: validForecastTime,
    /** °C. */
    screenTemperature: finiteNumber,
    feelsLikeTemperature: finiteNumber,
    /** Miles per hour. */
    windSpeed10m: finiteNumber,
    /** The direction that the wind comes from, in degrees. */
    windDirectionFrom10m: finiteNumber,
    windGustSpeed10m: finiteNumber,
    /** Metres. */
    visibility: amount,
    /** Per cent. */
    probOfPrecipitation: share,
    significantWeatherCode: finiteNumber,
    uvIndex: amount,
    screenRelativeHumidity: share,
    /** Pascals. */
    mslp: amount,
  },
  'time',
);

export type WeatherHour = Read<typeof readHour>;

const readDay = recordReader(
  {
    time: validForecastTime,
    dayMaxScreenTemperature: finiteNumber,
    nightMinScreenTemperature: finiteNumber,
    midday10MWindGust: finiteNumber,
    nightProbabilityOfPrecipitation: share,
    daySignificantWeatherCode: finiteNumber,
    /** For the day and the night together. */
    significantWeatherCode: (value) => (value == null ? undefined : finiteNumber(value)),
  },
  'time',
);

export type WeatherDay = Read<typeof readDay>;

export interface WeatherForecast {
  hourly: WeatherHour[];
  daily: WeatherDay[];
  /** When the forecast was calculated. Empty if unknown. */
  modelRunDate: string;
}

export function normaliseWeatherData(raw: unknown): WeatherForecast | null {
  const { hourly, daily, modelRunDate } = asObject(raw);
  if (!Array.isArray(hourly) || !Array.isArray(daily)) return null;
  return {
    // Entries without a time don't count towards the limits.
    hourly: hourly.flatMap((hour) => readHour(hour) ?? []).slice(0, MAX_HOURS),
    daily: daily.flatMap((day) => readDay(day) ?? []).slice(0, MAX_DAYS),
    modelRunDate: validForecastTime(modelRunDate) ?? '',
  };
}

export interface PlaceForecast {
  forecast: WeatherForecast;
  /** The name of the nearest supported place, if the service has no forecast for the exact one. */
  fallbackName: string | null;
}

export async function loadWeather(lat: number, lng: number, signal: AbortSignal): Promise<PlaceForecast> {
  const query = new URLSearchParams({ lat: String(lat), lng: String(lng) });
  const { data, fallbackName } = asObject(await fetchJsonAsUser(`/weather?${query}`, { signal }));
  const forecast = normaliseWeatherData(data);
  if (!forecast) throw new Error('The forecast could not be read.');
  return { forecast, fallbackName: asText(fallbackName)?.slice(0, 500) || null };
}

export type WeatherKind = 'Clear' | 'Cloudy' | 'Rain' | 'Snow';

export function wmoLabel(code: number): WeatherKind {
  if (code < 2) return 'Clear';
  if (code < 9) return 'Cloudy';
  return code < 16 ? 'Rain' : 'Snow';
}

const POINTS = ['N', 'NE', 'E', 'SE', 'S', 'SW', 'W', 'NW'];

export function getCardinalDirection(degrees: number): string {
  const turned = ((degrees % 360) + 360) % 360;
  return POINTS[roundHalfUp(turned / 45) % 8]!;
}

/** Formats a height as "978m". The height may also come inside a text. */
export function formatMetres(value: unknown): string | null {
  const metres = typeof value === 'number' ? value : Number(/-?\d+(?:\.\d+)?/.exec(String(value ?? ''))?.[0]);
  return Number.isFinite(metres) ? `${roundHalfUp(metres)}m` : null;
}

export type WeatherTab = 'today' | 'today-hourly' | 'tomorrow' | 'tomorrow-hourly' | 'weekly';

/** Midnight this many days after the given moment. It follows the calendar, because some days have 23 or 25 hours. */
function midnight(now: number, daysOn: number): number {
  const day = new Date(now);
  day.setHours(0, 0, 0, 0);
  day.setDate(day.getDate() + daysOn);
  return day.getTime();
}

const between = (hours: WeatherHour[], from: number, to: number) =>
  hours.filter(({ time }) => Date.parse(time) >= from && Date.parse(time) < to);

export const todayHours = ({ hourly }: WeatherForecast, now: number) =>
  between(hourly, now, midnight(now, 1));

export const tomorrowHours = ({ hourly }: WeatherForecast, now: number) =>
  between(hourly, midnight(now, 1), midnight(now, 2));

/** Each day begins at midnight by the phone's clock. The service's midnight UTC is the day before west of Greenwich. */
export const daysAhead = ({ daily }: WeatherForecast, now: number) =>
  daily
    .map((day) => ({ ...day, time: day.time.replace(/T00:00[:.0]*Z$/, 'T00:00:00') }))
    .filter(({ time }) => Date.parse(time) >= midnight(now, 0));

/** The hour that represents a day: the current one, or noon tomorrow. */
export function getDataPoint(
  forecast: WeatherForecast | null,
  tab: WeatherTab,
  now: number,
): WeatherHour | undefined {
  if (!forecast) return undefined;
  const { hourly } = forecast;
  if (tab === 'today') return hourly.findLast(({ time }) => Date.parse(time) <= now) ?? hourly[0];
  const hours = tomorrowHours(forecast, now);
  return hours.find(({ time }) => new Date(time).getHours() === 12) ?? hours[Math.floor(hours.length / 2)];
}

/** Whether the forecast is from an earlier day, or all its hours have passed. */
export const isForecastOld = ({ hourly }: WeatherForecast, now: number) =>
  hourly.some(({ time }) => Date.parse(time) < midnight(now, 0)) ||
  hourly.every(({ time }) => Date.parse(time) + HOUR_MS <= now);

import { beforeAll, expect, test, vi } from 'vitest';
import { formatDate } from '@/lib/ui/format';
import {
  daysAhead,
  formatMetres,
  getCardinalDirection,
  getDataPoint,
  isForecastOld,
  normaliseWeatherData,
  todayHours,
  tomorrowHours,
  type WeatherForecast,
  wmoLabel,
} from './forecast';

const HOUR_MS = 3_600_000;

beforeAll(() => void vi.stubEnv('TZ', 'Europe/London'));

/** A forecast of consecutive hours from the given start. */
const hoursFrom = (start: string, count: number): WeatherForecast =>
  normaliseWeatherData({
    hourly: Array.from({ length: count }, (_, hour) => ({
      time: new Date(Date.parse(start) + hour * HOUR_MS).toISOString(),
    })),
    daily: [],
  })!;

const clock = (time: string | undefined) => time && new Date(time).toLocaleString('en-GB', { hour12: false });

test('hours without a time don’t count, and figures stay within their bounds', () => {
  const valid = {
    time: '2026-05-01T10:00:00Z',
    probOfPrecipitation: 140,
    screenRelativeHumidity: '87',
    visibility: -20,
  };
  const raw = { hourly: [...Array(50).fill({}), ...Array(450).fill(valid)], daily: [], modelRunDate: 'soon' };
  const forecast = normaliseWeatherData(raw)!;
  expect(forecast.hourly).toHaveLength(400);
  expect(forecast.hourly[0]).toMatchObject({
    probOfPrecipitation: 100,
    screenRelativeHumidity: 87,
    visibility: 0,
    mslp: 0,
  });
  expect(forecast.modelRunDate).toBe('');
  expect(normaliseWeatherData({ hourly: [] })).toBeNull();
});

test.each([
  [
    'loaded this morning',
    '2026-05-04T08:00:00+01:00',
    '2026-05-04T14:25:00+01:00',
    '04/05/2026, 14:00:00',
    '05/05/2026, 12:00:00',
  ],
  [
    'loaded last night',
    '2026-05-04T20:00:00+01:00',
    '2026-05-05T07:10:00+01:00',
    '05/05/2026, 07:00:00',
    '06/05/2026, 12:00:00',
  ],
  [
    'late before the clocks go forward',
    '2026-03-28T20:00:00Z',
    '2026-03-28T23:30:00Z',
    '28/03/2026, 23:00:00',
    '29/03/2026, 12:00:00',
  ],
  [
    'early on the day they go back',
    '2026-10-24T22:00:00+01:00',
    '2026-10-25T00:30:00+01:00',
    '25/10/2026, 00:00:00',
    '26/10/2026, 12:00:00',
  ],
])('a forecast %s knows now and tomorrow', (_, start, at, now, noon) => {
  const forecast = hoursFrom(start, 72);
  const moment = Date.parse(at);
  expect(clock(getDataPoint(forecast, 'today', moment)?.time)).toBe(now);
  expect(clock(getDataPoint(forecast, 'tomorrow', moment)?.time)).toBe(noon);
  const tomorrow = tomorrowHours(forecast, moment).map(({ time }) => clock(time)!.slice(0, 10));
  expect(new Set(tomorrow)).toEqual(new Set([noon.slice(0, 10)]));
});

test('the hour that has begun is now, and not among those to come', () => {
  const forecast = hoursFrom('2026-05-04T13:00:00+01:00', 5);
  const now = Date.parse('2026-05-04T14:25:00+01:00');
  expect(clock(todayHours(forecast, now)[0]?.time)).toBe('04/05/2026, 15:00:00');
  expect(getDataPoint(forecast, 'tomorrow', now)).toBeUndefined();
});

test.each([
  [5, '2026-05-04T17:59', false],
  [5, '2026-05-04T18:00', true],
  [72, '2026-05-04T23:59', false],
  [72, '2026-05-05T00:00', true],
])('a forecast for %i hours from 13:00 on is old at %s: %s', (hours, at, isOld) => {
  expect(isForecastOld(hoursFrom('2026-05-04T13:00:00+01:00', hours), Date.parse(at))).toBe(isOld);
});

test.each([
  [-1, 'Clear'],
  [2, 'Cloudy'],
  [15, 'Rain'],
  [30, 'Snow'],
])('the code %s reads %s', (code, label) => {
  expect(wmoLabel(code)).toBe(label);
});

test.each([
  [22.4, 'N'],
  [22.5, 'NE'],
  [337.5, 'N'],
  [-90, 'W'],
])('wind from %s° comes from the %s', (degrees, point) => {
  expect(getCardinalDirection(degrees)).toBe(point);
});

test.each([
  [950.6, '951m'],
  ['approx. 886.4 m', '886m'],
  [null, null],
])('the height %s reads %s', (value, text) => {
  expect(formatMetres(value)).toBe(text);
});

test('west of Greenwich, too, each day has its own weather', () => {
  vi.stubEnv('TZ', 'America/Halifax');
  const daily = ['2026-05-03T00:00Z', '2026-05-04T00:00:00.000Z'].map((time) => ({ time }));
  const days = daysAhead(normaliseWeatherData({ hourly: [], daily })!, Date.parse('2026-05-03T23:00-03:00'));
  expect(days.map(({ time }) => formatDate(time))).toEqual(['3 May 2026', '4 May 2026']);
});

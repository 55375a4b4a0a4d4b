import { clockAt } from '../country/clock';
import { seededRandom, seedOf } from '../country/data';

const HOUR_MS = 60 * 60_000;
const DAY_MS = 24 * HOUR_MS;
const MAX_HOURS = 24;
const WINDS = ['N', 'NE', 'E', 'SE', 'S', 'SW', 'W', 'NW'];
/** Weather codes of the World Meteorological Organization, from fair to foul. */
const CODES = [0, 1, 2, 3, 45, 51, 61, 63, 80, 95];

const dayOf = (ms: number) => new Date(ms).toISOString().slice(0, 10);

/** Made-up weather. The same day and place always have the same weather. */
export function weatherOn(day: string, place: string) {
  const random = seededRandom(seedOf(`${day} ${place}`));
  const month = Number(day.slice(5, 7));
  const warmth = 8 - 7 * Math.cos(((month - 1.5) / 12) * 2 * Math.PI);
  return {
    warmth: Math.round(warmth + 6 * random() - 3),
    foulness: random(),
    /** The direction that the wind comes from, in degrees. */
    bearing: 360 * random(),
    strength: Math.round(6 + 26 * random()),
  };
}

const codeOf = (foulness: number) => CODES[Math.min(CODES.length - 1, Math.floor(foulness * CODES.length))]!;

export function weatherDuring(startTime: string, durationSecs: number, place: string) {
  const firstMs = Math.floor(Date.parse(startTime) / HOUR_MS) * HOUR_MS;
  const { day } = clockAt(firstMs);
  const { warmth, foulness, bearing, strength } = weatherOn(day, place);
  const wind = WINDS[Math.floor(bearing / 45)]!;
  const count = Math.min(MAX_HOURS, Math.ceil(durationSecs / 3600) + 1);
  return {
    activityDate: day,
    hours: Array.from({ length: count }, (_, at) => {
      const { time, hour } = clockAt(firstMs + at * HOUR_MS);
      return {
        time,
        code: codeOf(Math.max(0, foulness + 0.12 * Math.sin(at * 1.7))),
        temp: Math.round(warmth + 3 * Math.sin(((hour - 8) / 12) * Math.PI)),
        wind: `${Math.max(2, strength + 3 * (at % 3) - 3)} mph ${wind}`,
      };
    }),
  };
}

export const forecastFor = (place: string) => ({
  days: Array.from({ length: 7 }, (_, at) => {
    const date = dayOf(Date.now() + at * DAY_MS);
    const { warmth, foulness } = weatherOn(date, place);
    return {
      date,
      weatherCode: codeOf(foulness),
      maxTemp: warmth + 3,
      minTemp: warmth - 4,
      precipProb: Math.round(foulness * 90),
    };
  }),
});

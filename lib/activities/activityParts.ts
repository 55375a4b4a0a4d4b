import {
  asObject,
  asText,
  boundedObjectArray,
  boundedStringArray,
  cutText,
  isObject,
  type JsonObject,
  readAmount,
  readFigure,
  readId,
  readNumber,
  readRecords,
} from '@/lib/api/read';
import { readerOf } from './fields';
import { type ActivityGpxStats, normaliseActivityGpxStats } from './gpxStats';

export interface ActivityMediaItem {
  id: string;
  url: string;
  caption: string | null;
  mediaType: string | null;
}

export interface ActivityPerson {
  id: string;
  userName: string;
  userImage: string | null;
}

export interface CompanionSuggestion extends ActivityPerson {
  /** 0 to 1. */
  matchScore: number;
}

/** What the activity has to do with other people and with the walker's other activities. */
export interface ActivityContext {
  companionSuggestions: CompanionSuggestion[];
  routeCommunity: ActivityPerson[];
  personalBest: { categories: string[] } | null;
}

export interface ActivityWeatherHour {
  time: string;
  code: number;
  temp: number;
  wind: string | null;
}

export interface ActivityWeather {
  activityDate: string | null;
  hours: ActivityWeatherHour[];
}

export interface ActivityForecastDay {
  date: string;
  weatherCode: number;
  maxTemp: number | null;
  minTemp: number | null;
  /** Percent. */
  precipProb: number | null;
}

export interface ActivityForecast {
  days: ActivityForecastDay[];
}

const MOST_MEDIA = 500;
const MOST_ENTRIES = 1000;
const PARTLY_CLOUDY = 1;

export const normaliseActivityMedia = (list: unknown, most = MOST_MEDIA): ActivityMediaItem[] =>
  readRecords(list, Math.min(MOST_MEDIA, most), (item, index) => {
    const url = cutText(item.url ?? item.imageUrl ?? item.src, 4096)?.trim();
    if (!url) return null;
    return {
      id: item.id == null ? `media-${index}` : String(item.id),
      url,
      caption: cutText(item.caption, 5000),
      mediaType: cutText(item.mediaType, 100),
    };
  });

function readPerson({ id, userName, userImage }: JsonObject): ActivityPerson | null {
  const personId = readId(id, 200);
  if (!personId) return null;
  return {
    id: personId,
    userName: asText(userName, 500) ?? 'Scarrowden member',
    userImage: cutText(userImage, 4096),
  };
}

function readSuggestion(entry: JsonObject): CompanionSuggestion | null {
  const person = readPerson(entry);
  return person && { ...person, matchScore: Math.min(1, readAmount(entry.matchScore)) };
}

export const normaliseActivityContext = readerOf(
  (raw): ActivityContext => ({
    companionSuggestions: readRecords(raw.companionSuggestions, MOST_ENTRIES, readSuggestion),
    routeCommunity: readRecords(raw.routeCommunity, MOST_ENTRIES, readPerson),
    personalBest: isObject(raw.personalBest)
      ? { categories: boundedStringArray(raw.personalBest.categories, 20).map((name) => name.slice(0, 200)) }
      : null,
  }),
);

/** A code as the World Meteorological Organization numbers the weather. */
function readWeatherCode(value: unknown): number {
  const code = readNumber(value) ?? -1;
  return code >= 0 ? code : PARTLY_CLOUDY;
}

export const normaliseActivityWeather = readerOf(
  (raw): ActivityWeather => ({
    activityDate: cutText(raw.activityDate, 100),
    hours: boundedObjectArray(raw.hours, 400).map(({ time, code, temp, wind }) => ({
      time: cutText(time, 100) ?? '',
      code: readWeatherCode(code),
      temp: readNumber(temp) ?? 0,
      wind: cutText(wind, 100),
    })),
  }),
);

function readForecastDay({
  date,
  weatherCode,
  maxTemp,
  minTemp,
  precipProb,
}: JsonObject): ActivityForecastDay {
  const chance = readFigure(precipProb);
  return {
    date: cutText(date, 100) ?? '',
    weatherCode: readWeatherCode(weatherCode),
    maxTemp: readFigure(maxTemp),
    minTemp: readFigure(minTemp),
    precipProb: chance === null ? null : Math.min(100, Math.max(0, chance)),
  };
}

export const normaliseActivityForecast = readerOf(
  (raw): ActivityForecast => ({ days: boundedObjectArray(raw.days, 32).map(readForecastDay) }),
);

/** All that the page of one activity shows. A part that never came is null. */
export interface ActivityRecords {
  gpx: ActivityGpxStats | null;
  weather: ActivityWeather | null;
  forecast: ActivityForecast | null;
  photos: ActivityMediaItem[];
  context: ActivityContext | null;
}

export const readParts = (raw: unknown): ActivityRecords => {
  const parts = asObject(raw);
  return {
    gpx: normaliseActivityGpxStats(parts.gpx),
    weather: normaliseActivityWeather(parts.weather),
    forecast: normaliseActivityForecast(parts.forecast),
    photos: normaliseActivityMedia(parts.photos),
    context: normaliseActivityContext(parts.context),
  };
};

import {
  asNonEmptyText,
  asObject,
  boundedStringArray,
  readNonNegative,
  readNumber,
  readOptionalNumber,
  readRecords,
} from '@/lib/api/read';
import { id, listOf, type Read, rawText, recordReader, text } from '@/lib/api/record';
import { type ActivityGpxStats, normaliseActivityGpxStats } from './gpxStats';

export interface ActivityMediaItem {
  id: string;
  url: string;
  caption: string | null;
  mediaType: string | null;
}

const MAX_MEDIA = 500;
const MAX_ENTRIES = 1000;
const PARTLY_CLOUDY = 1;

export const normaliseActivityMedia = (list: unknown, max = MAX_MEDIA): ActivityMediaItem[] =>
  readRecords(list, Math.min(MAX_MEDIA, max), (item, index) => {
    const url = asNonEmptyText(item.url ?? item.imageUrl ?? item.src, 4096)?.trim();
    if (!url) return null;
    return {
      id: item.id == null ? `media-${index}` : String(item.id),
      url,
      caption: asNonEmptyText(item.caption, 5000),
      mediaType: asNonEmptyText(item.mediaType, 100),
    };
  });

const PERSON = { id, userName: rawText(500, 'Scarrowden member'), userImage: text(4096) };
const readPerson = recordReader(PERSON, 'id');
const readSuggestion = recordReader(
  {
    ...PERSON,
    /** From 0 to 1. */
    matchScore: (value) => Math.min(1, readNonNegative(value)),
  },
  'id',
);

export type ActivityPerson = Read<typeof readPerson>;
export type CompanionSuggestion = Read<typeof readSuggestion>;

/** How the activity relates to other people, and to its owner's other activities. */
export const normaliseActivityContext = recordReader({
  companionSuggestions: listOf(MAX_ENTRIES, readSuggestion),
  routeCommunity: listOf(MAX_ENTRIES, readPerson),
  personalBest: recordReader({
    categories: (value) => boundedStringArray(value, 20).map((name) => name.slice(0, 200)),
  }),
});

export type ActivityContext = Read<typeof normaliseActivityContext>;

/** A weather code of the World Meteorological Organization. A missing one counts as partly cloudy. */
function readWeatherCode(value: unknown): number {
  const code = readNumber(value) ?? -1;
  return code >= 0 ? code : PARTLY_CLOUDY;
}

const readHour = recordReader({
  time: text(100, ''),
  code: readWeatherCode,
  temp: (value) => readNumber(value) ?? 0,
  wind: text(100),
});

export type ActivityWeatherHour = Read<typeof readHour>;

export const normaliseActivityWeather = recordReader({
  activityDate: text(100),
  hours: listOf(400, readHour),
});

export type ActivityWeather = Read<typeof normaliseActivityWeather>;

function readChance(value: unknown): number | null {
  const chance = readOptionalNumber(value);
  return chance === null ? null : Math.min(100, Math.max(0, chance));
}

const readDay = recordReader({
  date: text(100, ''),
  weatherCode: readWeatherCode,
  maxTemp: readOptionalNumber,
  minTemp: readOptionalNumber,
  /** Percent. */
  precipProb: readChance,
});

export type ActivityForecastDay = Read<typeof readDay>;

export const normaliseActivityForecast = recordReader({ days: listOf(32, readDay) });

export type ActivityForecast = Read<typeof normaliseActivityForecast>;

/** What an activity's page shows besides the activity's own record. A part that never arrived is null. */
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

import { asObject, asText, boundedObjectArray, readNumber, readOptionalNumber } from '@/lib/api/read';
import { fetchJsonAsVisitor } from '@/lib/session/asUser';

/** A summit, a hill that was searched for, or where the phone is. */
export interface WeatherPlace {
  name: string;
  lat: number;
  lng: number;
  metres: number | null;
  /** Only set for the preset summits. */
  region?: string;
}

const summit = (name: string, metres: number, lat: number, lng: number, region: string): WeatherPlace => ({
  name,
  metres,
  lat,
  lng,
  region,
});

export const SUMMITS: WeatherPlace[] = [
  summit('Scafell Pike', 978, 54.4543, -3.2113, 'Lake District'),
  summit('Helvellyn', 950, 54.527, -3.0157, 'Lake District'),
  summit('Skiddaw', 931, 54.6534, -3.1463, 'Lake District'),
  summit('Blencathra', 868, 54.6392, -3.0531, 'Lake District'),
  summit('Ben Nevis', 1345, 56.7969, -5.0037, 'Scotland'),
  summit('Snowdon', 1085, 53.0685, -4.0763, 'Wales'),
  summit('Great Gable', 899, 54.4838, -3.2207, 'Lake District'),
  summit('Pen y Fan', 886, 51.8837, -3.4376, 'Wales'),
];

const MAX_FOUND = 100;

/** The limit is applied first, so hills with impossible coordinates count towards it. */
export function readFoundHills(fells: unknown): WeatherPlace[] {
  return boundedObjectArray(fells)
    .flatMap((fell): WeatherPlace[] => {
      const name = asText(fell.name);
      const [lat, lng, metres] = [
        readNumber(fell.lat),
        readNumber(fell.lng),
        readOptionalNumber(fell.metres),
      ];
      if (name === null || lat === undefined || lng === undefined) return [];
      return [{ name: name.slice(0, 500), lat, lng, metres: metres !== null && metres >= 0 ? metres : null }];
    })
    .slice(0, MAX_FOUND)
    .filter(({ lat, lng }) => Math.abs(lat) <= 90 && Math.abs(lng) <= 180);
}

export const findHills = async (text: string, signal: AbortSignal) =>
  readFoundHills(
    asObject(await fetchJsonAsVisitor(`/fells/search?q=${encodeURIComponent(text)}`, { signal })).fells,
  );

import { asText, boundedStringArray, isObject, readRecords, readText } from '@/lib/api/read';
import { guideColor } from './indexRecords';

export interface RouteGuide {
  name: string;
  subtitle: string;
  region: string;
  grade: string;
  gradeColor: string | null;
  accentColor: string | null;
  heroImage: string | null;
  intro: string[];
  stats: { label: string; value: string }[];
  /** In the order of the walk. */
  waypoints: { name: string; dist: string; notes: string }[];
  tips: { title: string; body: string }[];
  quote: string | null;
  quoteAttr: string | null;
}

export function normaliseRouteGuide(value: unknown): RouteGuide | null {
  const name = isObject(value) && readText(value.name, 500);
  if (!isObject(value) || !name) return null;
  return {
    name,
    subtitle: asText(value.subtitle, 2000) ?? '',
    region: asText(value.region, 500) ?? '',
    grade: asText(value.grade, 200) ?? 'Route guide',
    gradeColor: guideColor(value.gradeColor, null),
    accentColor: guideColor(value.accentColor, null),
    heroImage: asText(value.heroImage, 4096),
    intro: boundedStringArray(value.intro, 100).map((paragraph) => paragraph.slice(0, 20_000)),
    stats: readRecords(value.stats, 100, (stat) => {
      const [label, text] = [asText(stat.label), asText(stat.value)];
      return label === null || text === null ? null : { label, value: text };
    }),
    waypoints: readRecords(value.waypoints, 200, (point) => {
      const place = asText(point.name, 500);
      if (place === null) return null;
      return { name: place, dist: asText(point.dist, 200) ?? '', notes: asText(point.notes, 10_000) ?? '' };
    }),
    tips: readRecords(value.tips, 100, (tip) => {
      const [title, body] = [asText(tip.title, 500), asText(tip.body, 20_000)];
      return title === null || body === null ? null : { title, body };
    }),
    quote: asText(value.quote, 20_000),
    quoteAttr: asText(value.quoteAttr, 500),
  };
}

/** One straight quotation mark at each end goes: the page sets its own. */
export const withoutQuotes = (quote: string) => quote.replace(/^"/, '').replace(/"$/, '');

import type { LngLat } from '@/lib/geo';

const ENTITIES: { [name: string]: string } = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };

const escaped = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;');

function unescaped(text: string): string {
  return text.replace(/&(?:#(\d{1,7})|#x([0-9a-f]{1,6})|(\w+));/gi, (whole, decimal, hex, name) => {
    if (name) return ENTITIES[name] ?? whole;
    const code = Number.parseInt(decimal ?? hex, decimal ? 10 : 16);
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : whole;
  });
}

// Small numbers would otherwise be written as "1e-7", which GPX readers don't know.
const plain = (degrees: number): string =>
  Math.abs(degrees) < 1e-6 ? degrees.toFixed(12).replace(/\.?0+$/, '') : String(degrees);

interface GpxRoute {
  name: string;
  /** The label that users see, such as "Trail Running". */
  activityType: string;
  line: LngLat[];
}

/** A route as a GPX 1.1 document. */
export function buildPlannerGpx({ name, activityType, line }: GpxRoute): string {
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<gpx version="1.1" creator="Scarrowden">',
    `  <trk><name>${escaped(name || 'Scarrowden Route')}</name><type>${escaped(activityType)}</type><trkseg>`,
    ...line.map(([lng, lat]) => `    <trkpt lat="${plain(lat)}" lon="${plain(lng)}"></trkpt>`),
    '  </trkseg></trk>',
    '</gpx>',
  ].join('\n');
}

/** The name of the file's first track or route, or null. */
export function readGpxRouteName(text: string): string | null {
  const route = /<(?:trk|rte)(?=[\s/>])/i.exec(text);
  if (!route) return null;
  // Search only the beginning for the name. The rest of the file is points.
  const head = text.slice(route.index, route.index + 10_000);
  const name = /<name(?:\s[^<>]*)?>\s*(?:<!\[CDATA\[(.*?)\]\]>|([^<\s][^<]*))/is.exec(head);
  return name?.[1]?.trim() || unescaped(name?.[2] ?? '').trim() || null;
}

import { boundedStringArray } from '@/lib/api/read';
import { listOf, type Read, rawText, recordReader, text, trimmedText } from '@/lib/api/record';
import { guideColor } from './indexRecords';

const colour = (value: unknown) => guideColor(value, null);

export const normaliseRouteGuide = recordReader(
  {
    name: trimmedText(500),
    subtitle: text(2000, ''),
    region: text(500, ''),
    grade: rawText(200, 'Route guide'),
    gradeColor: colour,
    accentColor: colour,
    heroImage: rawText(4096),
    intro: (value) => boundedStringArray(value, 100).map((paragraph) => paragraph.slice(0, 20_000)),
    stats: listOf(100, recordReader({ label: rawText(), value: rawText() }, 'label', 'value')),
    /** In the order of the walk. */
    waypoints: listOf(
      200,
      recordReader({ name: rawText(500), dist: text(200, ''), notes: text(10_000, '') }, 'name'),
    ),
    tips: listOf(100, recordReader({ title: rawText(500), body: rawText(20_000) }, 'title', 'body')),
    quote: rawText(20_000),
    quoteAttr: rawText(500),
  },
  'name',
);

export type RouteGuide = Read<typeof normaliseRouteGuide>;

/** Removes one straight quotation mark at each end. The page already shows the text as a quote. */
export const withoutQuotes = (quote: string) => quote.replace(/^"/, '').replace(/"$/, '');

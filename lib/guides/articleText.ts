import { guideImageUri } from './images';
import { type GuideInlineRun, parseInline } from './inlineText';
import {
  attribute,
  createClosingTagFinder,
  elementsOf,
  listEnds,
  nextTag,
  stripTags,
  type Tag,
} from './markup';

interface Pill {
  name: string;
  detail: string;
  href?: string;
}

export type GuideBlock =
  | { btype: 'heading'; level: number; text: string }
  | { btype: 'para' | 'blockquote'; children: GuideInlineRun[] }
  | { btype: 'cta'; text: string; href: string; color: 'orange' | 'teal' }
  | { btype: 'ul' | 'ol'; items: GuideInlineRun[][] }
  | { btype: 'hillGrid'; pills: Pill[] }
  | { btype: 'resourceGrid'; cards: { name: string; href?: string; description: string }[] }
  | { btype: 'table'; headers: string[]; rows: string[][] }
  | { btype: 'image'; src: string; credit?: string }
  | { btype: 'hr' };

const plain = (html: string) => stripTags(html).trim();

const firstHref = (html: string) => /href="([^"]*)"/i.exec(html)?.[1];

function readTable(html: string): GuideBlock | null {
  const [head] = elementsOf(html, 'thead');
  const [body] = elementsOf(html, 'tbody');
  const cellsOf = (row: string) => elementsOf(row, 'th', 'td').map(({ inner }) => inner);
  const headers = head ? cellsOf(head.inner).map(plain) : [];
  const rows = elementsOf(body?.inner ?? html, 'tr')
    .map(({ inner }) => cellsOf(inner))
    .filter(({ length }) => length > 0);
  if (headers.length === 0 && rows.length === 0) return null;

  const title = headers.join(' ').toLowerCase();
  const isOfHills =
    headers[0]?.toLowerCase().includes('hill') ||
    title.includes('metric height') ||
    title.includes('imperial height');
  if (!isOfHills) return { btype: 'table', headers, rows: rows.map((cells) => cells.map(plain)) };
  const pills = rows.flatMap((cells) => {
    const [name = '', ...details] = cells.slice(0, 3).map(plain);
    if (!name || headers.includes(name)) return [];
    return { name, detail: details.filter(Boolean).join(' '), href: firstHref(cells[0]!) };
  });
  return pills.length > 0 ? { btype: 'hillGrid', pills } : null;
}

function readParagraph(html: string): GuideBlock | null {
  const text = html.trim();
  const link = nextTag(text, 0);
  const closing = /<\/a\s*>$/i.exec(text);
  if (link?.start === 0 && link.name.startsWith('a') && closing) {
    const label = plain(text.slice(link.end, closing.index));
    const href = attribute(link.text, 'href');
    if (href && label) return { btype: 'cta', text: label, href, color: colourOf(link.text) };
  }
  const children = parseInline(html);
  return children.length > 0 ? { btype: 'para', children } : null;
}

function colourOf(link: string): 'orange' | 'teal' {
  const hint = /data-color="([^"]*)"|class="[^"]*btn-([a-z]+)/i.exec(link);
  return (hint?.[1] ?? hint?.[2]) === 'orange' ? 'orange' : 'teal';
}

/** The items of a list, including the items of nested lists. */
function pointsOf(html: string): string[] {
  const points: string[] = [];
  let start: number | null = null;
  for (let tag = nextTag(html, 0); tag; tag = nextTag(html, tag.end)) {
    if (tag.name !== 'li' && tag.name !== '/li') continue;
    if (start !== null) points.push(html.slice(start, tag.start));
    start = tag.name === 'li' ? tag.end : null;
  }
  return points;
}

function readList(btype: 'ul' | 'ol', html: string): GuideBlock | null {
  const points = pointsOf(html);
  const items = points.map(parseInline).filter(({ length }) => length > 0);
  if (items.length === 0) return null;
  if (btype === 'ul') {
    const pills = isHillList(items) ? points.map(hillOf).filter(({ name }) => name) : [];
    if (pills.length > 0) return { btype: 'hillGrid', pills };
    const cards = isResourceList(items) ? points.map(resourceOf).filter(({ name }) => name) : [];
    if (cards.length > 0) return { btype: 'resourceGrid', cards };
  }
  return { btype, items };
}

/** Whether each item is only a link with a height, such as "Skiddaw: 931m". */
const isHillList = (items: GuideInlineRun[][]) =>
  items.length >= 3 && items.every(([run, more]) => run!.t === 'link' && !more && /\dm/.test(run!.s));

function hillOf(point: string): Pill {
  const text = plain(point);
  const colon = text.indexOf(':', 1);
  const [name, detail] = colon < 0 ? [text, ''] : [text.slice(0, colon), text.slice(colon + 1)];
  return { name: name.trim(), detail: detail.trim(), href: firstHref(point) };
}

/** Whether each item is a link followed by a colon and a description. */
const isResourceList = (items: GuideInlineRun[][]) =>
  items.length >= 2 &&
  items.every(([link, rest]) => link!.t === 'link' && rest?.t === 'text' && rest.s.startsWith(':'));

function resourceOf(point: string) {
  const text = plain(point);
  const [link] = elementsOf(point, 'a');
  return {
    name: (link && plain(link.inner)) || (parseInline(point)[0]?.s ?? ''),
    href: firstHref(point),
    description: text.slice(text.indexOf(':') + 1).trim(),
  };
}

function readQuote(html: string): GuideBlock | null {
  const children = parseInline(html.replace(/<p[^<>]*>/g, '').replaceAll('</p>', ' '));
  return children.length > 0 ? { btype: 'blockquote', children } : null;
}

function readBlock({ name }: Tag, inner: string): GuideBlock | null {
  if (name === 'ul' || name === 'ol') return readList(name, inner);
  if (name === 'blockquote') return readQuote(inner);
  if (name === 'p' || name === 'pre') return readParagraph(inner);
  const text = plain(inner);
  return text ? { btype: 'heading', level: Number(name[1]), text } : null;
}

interface Placed {
  start: number;
  end: number;
  block: GuideBlock | null;
}

/** Finds the tables and pictures. Elements inside them don't become blocks of their own. */
function readInserts(html: string): Placed[] {
  const closings = {
    table: createClosingTagFinder(html, 'table'),
    'image-card': createClosingTagFinder(html, 'image-card'),
  };
  const placed: Placed[] = [];
  let at = 0;
  for (let tag = nextTag(html, at); tag; tag = nextTag(html, at)) {
    at = tag.end;
    const { name, text, start, end } = tag;
    if (name !== 'table' && name !== 'image-card') continue;
    const src = name === 'image-card' && guideImageUri(attribute(text, 'src'));
    if (name === 'image-card' && !src) continue;
    const closing = name === 'image-card' && text.endsWith('/') ? { start: end, end } : closings[name](end);
    if (!closing) continue;
    const credit = attribute(text, 'credit');
    const block: GuideBlock | null = src
      ? { btype: 'image', src, ...(credit !== null && { credit }) }
      : readTable(html.slice(end, closing.start));
    placed.push({ start, end: closing.end, block });
    at = closing.end;
  }
  return placed;
}

const TEXT_BLOCKS = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'p', 'pre', 'ul', 'ol', 'blockquote'];

/** Parses the HTML of a text card into blocks. Text outside the known elements is left out. */
export function parseHTMLToBlocks(source: string | null | undefined): GuideBlock[] {
  // Text editors wrap list items in paragraphs. These paragraph tags are removed first.
  const html = (source ?? '')
    .replace(/(<li(?:\s[^<>]*)?>)\s*<p(?:\s[^<>]*)?>/gi, '$1')
    .replace(/<\/p>\s*(?=<\/li>)/gi, '');
  const inserts = readInserts(html);
  const ends = listEnds(html);
  const closings = new Map(TEXT_BLOCKS.map((name) => [name, createClosingTagFinder(html, name)]));
  const placed = [...inserts];
  let insert = 0;
  let at = 0;
  for (let tag = nextTag(html, at); tag; tag = nextTag(html, at)) {
    at = tag.end;
    const { name, text, start, end } = tag;
    while (inserts[insert] && inserts[insert]!.end <= start) insert += 1;
    if (inserts[insert] && inserts[insert]!.start <= start) continue;
    if (/^hr\s*\/?$/i.test(text)) placed.push({ start, end, block: { btype: 'hr' } });
    const closing = name === 'ul' || name === 'ol' ? ends.get(start) : closings.get(name)?.(end);
    if (!closing) continue;
    placed.push({ start, end: closing.end, block: readBlock(tag, html.slice(end, closing.start)) });
    at = closing.end;
  }
  return placed.sort((a, b) => a.start - b.start).flatMap(({ block }) => block ?? []);
}

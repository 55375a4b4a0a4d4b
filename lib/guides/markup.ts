/**
 * Reads HTML by searching for a few tags, without building a tree. Each search continues where the last one
 * ended. Otherwise, a text with many unclosed tags would take very long.
 */

const REFERENCES: Record<string, string> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&#39;': "'",
  '&nbsp;': '\u00a0',
};

const LAST_CODE_POINT = 0x10ffff;

/** Decodes each entity only once: "&amp;lt;" becomes "&lt;", not "<". */
export const decodeEntities = (text: string): string =>
  text.replace(/&(?:amp|lt|gt|quot|nbsp|#39|#(\d+)|#x([\da-f]+));/gi, (written, decimal, hexadecimal) => {
    const named = REFERENCES[written];
    if (named) return named;
    const code = decimal ? Number(decimal) : Number.parseInt(hexadecimal ?? '', 16);
    return code <= LAST_CODE_POINT ? String.fromCodePoint(code) : written;
  });

/** The end of the tag that starts here, or -1 if there is none. */
const tagEnd = (html: string, open: number) => (html[open + 1] === '>' ? -1 : html.indexOf('>', open + 1));

export function stripTags(html: string): string {
  let text = '';
  let at = 0;
  for (let open = html.indexOf('<'); open >= 0; open = html.indexOf('<', at)) {
    const end = tagEnd(html, open);
    if (end < 0 && html[open + 1] !== '>') break;
    text += html.slice(at, end < 0 ? open + 1 : open);
    at = end < 0 ? open + 1 : end + 1;
  }
  return decodeEntities(text + html.slice(at));
}

export interface Tag {
  /** In lower case. Closing tags begin with "/". Empty for comments and "<?xml …>". */
  name: string;
  /** Everything between the angle brackets. */
  text: string;
  start: number;
  end: number;
}

/**
 * The first tag at or after this position. Null if there is none or if it never ends. A "<" in the text, as in
 * "wind < 30 mph", doesn't start a tag.
 */
export function nextTag(html: string, from: number): Tag | null {
  let start = html.indexOf('<', from);
  while (start >= 0 && !/[a-z/!?]/i.test(html.charAt(start + 1))) start = html.indexOf('<', start + 1);
  const end = start < 0 ? -1 : html.indexOf('>', start);
  if (end < 0) return null;
  const text = html.slice(start + 1, end);
  const name = /^\/?[a-z][a-z\d-]*/i.exec(text)?.[0].toLowerCase() ?? '';
  return { name, text, start, end: end + 1 };
}

/** The value of an attribute, as written. Finds only values in double quotes. Null if the tag has none. */
export const attribute = (tag: string, name: string): string | null =>
  new RegExp(`(?:^|\\s)${name}="([^"]*)"`, 'i').exec(tag)?.[1] ?? null;

/**
 * Returns a function that finds the next closing tag with one of these names. Call it with increasing
 * positions only.
 */
export function createClosingTagFinder(html: string, names: string) {
  const pattern = new RegExp(`</(?:${names})\\s*>`, 'gi');
  let next: { start: number; end: number } | null | undefined;
  return (from: number) => {
    if (next === undefined || (next && next.start < from)) {
      pattern.lastIndex = from;
      const found = pattern.exec(html);
      next = found && { start: found.index, end: pattern.lastIndex };
    }
    return next;
  };
}

interface Element {
  tag: string;
  inner: string;
}

/** Finds the elements with these names. Each one ends at the first closing tag that follows. */
export function elementsOf(html: string, ...names: string[]): Element[] {
  const closing = createClosingTagFinder(html, names.join('|'));
  const found: Element[] = [];
  let at = 0;
  for (let tag = nextTag(html, at); tag; tag = nextTag(html, at)) {
    const end = names.includes(tag.name) ? closing(tag.end) : null;
    if (end) found.push({ tag: tag.text, inner: html.slice(tag.end, end.start) });
    at = end ? end.end : tag.end;
  }
  return found;
}

/**
 * The closing tag of each list, by the position where the list starts. Nested lists are matched correctly.
 */
export function listEnds(html: string): Map<number, Tag> {
  const ends = new Map<number, Tag>();
  const open: Tag[] = [];
  for (let tag = nextTag(html, 0); tag; tag = nextTag(html, tag.end)) {
    if (tag.name === 'ul' || tag.name === 'ol') open.push(tag);
    if (tag.name !== '/ul' && tag.name !== '/ol') continue;
    const at = open.findLastIndex(({ name }) => `/${name}` === tag!.name);
    if (at < 0) continue;
    ends.set(open[at]!.start, tag);
    open.length = at;
  }
  return ends;
}

import { attribute, createClosingTagFinder, decodeEntities, nextTag, stripTags } from './markup';

/** A piece of text with at most one kind of formatting. */
export interface GuideInlineRun {
  t: 'text' | 'link';
  s: string;
  /** The address as written in the HTML, with its entities not yet decoded. */
  href?: string;
  bold?: true;
  italic?: true;
  code?: true;
  strike?: true;
}

const LOOKS = new Map<string, 'bold' | 'italic' | 'code' | 'strike'>([
  ['strong', 'bold'],
  ['b', 'bold'],
  ['em', 'italic'],
  ['i', 'italic'],
  ['code', 'code'],
  ['s', 'strike'],
  ['del', 'strike'],
  ['strike', 'strike'],
]);

const READERS = { bold: stripTags, italic: stripTags, code: (text: string) => text, strike: decodeEntities };

/**
 * Splits HTML into pieces of text. Nested formatting isn't supported. A formatting tag with attributes is
 * ignored, but its text stays.
 */
export function parseInline(html: string): GuideInlineRun[] {
  const closings = {
    bold: createClosingTagFinder(html, 'strong|b'),
    italic: createClosingTagFinder(html, 'em|i'),
    code: createClosingTagFinder(html, 'code'),
    strike: createClosingTagFinder(html, 's|del|strike'),
    link: createClosingTagFinder(html, 'a'),
  };
  const runs: GuideInlineRun[] = [];
  let at = 0;

  function addPlain(until: number) {
    const s = decodeEntities(html.slice(at, until).replaceAll('<', ''));
    if (/\S|\u00a0/.test(s)) runs.push({ t: 'text', s });
  }
  /**
   * Adds the piece of text that starts with this tag, and returns where it ends. If none starts here, returns
   * the end of the tag.
   */
  function addRun({ name, text, end }: NonNullable<ReturnType<typeof nextTag>>): number {
    const look = name === text.toLowerCase() ? LOOKS.get(name) : undefined;
    const href = name === 'a' ? attribute(text, 'href') : null;
    if (!look && href === null) return end;
    const closing = closings[look ?? 'link'](end);
    if (!closing) return end;
    const inner = html.slice(end, closing.start);
    runs.push(
      look
        ? { t: 'text', s: READERS[look](inner), [look]: true }
        : { t: 'link', s: stripTags(inner), href: href! },
    );
    return closing.end;
  }

  for (let tag = nextTag(html, 0); tag; tag = nextTag(html, at)) {
    addPlain(tag.start);
    at = addRun(tag);
  }
  addPlain(html.length);
  return runs;
}

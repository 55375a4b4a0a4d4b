import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';

/** A paragraph, or a link if `href` is set. */
export interface RichDescriptionBlock {
  text: string;
  href?: string;
}

const MAX_BLOCKS = 100;
const LAST_CODE_POINT = 0x10ffff;

const CHARACTERS: [RegExp, string][] = [
  [/&amp;/g, '&'],
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&quot;/g, '"'],
  [/&(?:#39|apos|rsquo|lsquo);/g, "'"],
  [/&nbsp;/g, ' '],
  [/&(?:ldquo|rdquo);/g, '"'],
];

const decodeRichDescriptionEntities = (text: string) =>
  CHARACTERS.reduce((decoded, [reference, character]) => decoded.replace(reference, character), text).replace(
    /&#(\d+);/g,
    (reference, digits) =>
      Number(digits) <= LAST_CODE_POINT ? String.fromCodePoint(Number(digits)) : reference,
  );

/** Turns HTML into plain text and keeps its line breaks. */
const richDescriptionText = (html: string) =>
  decodeRichDescriptionEntities(html.replace(/<br\s*\/?>/gi, '\n').replace(/<[^>]*>/g, ' '))
    .replace(/[ \t\f\v]+/g, ' ')
    .replace(/\s*\n\s*/g, '\n')
    .trim();

function readBlock(html: string): RichDescriptionBlock {
  const [, tag, label] = /^<a\b([^>]*)>(.*)<\/a\s*>$/is.exec(html.trim()) ?? [];
  if (tag === undefined) return { text: richDescriptionText(html) };
  const [, , address] = /\bhref\s*=\s*(["'])(.*?)\1/is.exec(tag) ?? [];
  const href = normaliseSafeHttpsUrl(address && decodeRichDescriptionEntities(address), WEB_BASE_URL);
  return { text: richDescriptionText(label!), ...(href && { href }) };
}

/** Splits an article's HTML into paragraphs. A paragraph that contains only a link becomes a link. */
export function parseRichDescription(html: string): RichDescriptionBlock[] {
  const blocks: RichDescriptionBlock[] = [];
  for (const [, content] of html.matchAll(/<p(?:\s[^>]*)?>(.*?)<\/p\s*>/gis)) {
    const block = readBlock(content!);
    if (block.text) blocks.push(block);
    if (blocks.length === MAX_BLOCKS) break;
  }
  if (blocks.length > 0) return blocks;
  const text = richDescriptionText(html);
  return text ? [{ text }] : [];
}

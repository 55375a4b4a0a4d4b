import {
  asNonEmptyText,
  asText,
  boundedObjectArray,
  isObject,
  type JsonObject,
  readDateText,
  readText,
} from '@/lib/api/read';
import { type GuideBlock, parseHTMLToBlocks } from './articleText';
import { stripTags } from './markup';

export interface GuideArticleNode {
  type: string;
  attrs: Partial<Record<keyof typeof TEXT_LIMITS, string>> & {
    items: { title: string; description: string }[];
    cards: { title: string; content: string; description: string }[];
  };
}

export interface GuideArticle {
  title: string;
  excerpt: string;
  /** The address as the service sends it. `guideImageUri` completes it. */
  coverImage: string | null;
  category: string;
  updatedAt: string | null;
  /** The article's path on the service's website. */
  canonicalPath: string | null;
  nodes: GuideArticleNode[];
}

/** Maximum lengths. The order matters: all texts share one limit, and earlier ones use it up first. */
const TEXT_LIMITS = {
  src: 4096,
  credit: 20_000,
  cardStyle: 20_000,
  title: 20_000,
  text: 20_000,
  label: 20_000,
  url: 4096,
  href: 4096,
  htmlContent: 100_000,
};

const MAX_NODES = 500;
const MAX_ENTRIES = 100;
const MAX_TEXT = 2_000_000;

export function normaliseGuideArticle(raw: unknown): GuideArticle | null {
  const title = isObject(raw) && readText(raw.title, 500);
  if (!isObject(raw) || !title) return null;
  let left = MAX_TEXT;
  const take = (value: unknown, limit: number): string | undefined => {
    if (typeof value !== 'string' || left === 0) return undefined;
    const kept = value.slice(0, Math.min(limit, left));
    left -= kept.length;
    return kept;
  };

  function readNode(node: JsonObject): GuideArticleNode[] {
    if (typeof node.type !== 'string') return [];
    const from = isObject(node.attrs) ? node.attrs : {};
    const texts = Object.entries(TEXT_LIMITS).map(([name, limit]) => [name, take(from[name], limit)]);
    const items = boundedObjectArray(from.items, MAX_ENTRIES).map((item) => ({
      title: take(item.title, 2000) ?? '',
      description: take(item.description, 10_000) ?? '',
    }));
    const cards = boundedObjectArray(from.cards, MAX_ENTRIES).map((card) => ({
      title: take(card.title, 2000) ?? '',
      content: take(card.content, 10_000) ?? '',
      description: take(card.description, 10_000) ?? '',
    }));
    return [{ type: node.type.slice(0, 100), attrs: { ...Object.fromEntries(texts), items, cards } }];
  }

  return {
    title,
    excerpt: asNonEmptyText(raw.excerpt, 10_000) ?? '',
    coverImage: asText(raw.coverImage, 4096),
    category: asNonEmptyText(raw.category, 500) ?? '',
    updatedAt: readDateText(raw.updatedAt),
    canonicalPath: asText(raw.canonicalPath, 2048),
    nodes: boundedObjectArray(raw.nodes, MAX_NODES).flatMap(readNode),
  };
}

/** An article whose texts are already parsed, so that the page doesn't parse them at each render. */
export interface ReadArticle extends Omit<GuideArticle, 'nodes'> {
  parts: { node: GuideArticleNode; blocks: GuideBlock[]; startHeadingIndex: number }[];
  /** The headings in the table of contents. */
  headings: string[];
  minutes: number;
}

const WORDS_PER_MINUTE = 200;

const htmlOf = ({ type, attrs }: GuideArticleNode) => (type === 'textCard' && attrs.htmlContent) || '';

export const isInTableOfContents = (block: GuideBlock): block is Extract<GuideBlock, { btype: 'heading' }> =>
  block.btype === 'heading' && (block.level === 2 || block.level === 3);

const headingsOf = (blocks: GuideBlock[]) => blocks.filter(isInTableOfContents).map(({ text }) => text);

/** The headings for the table of contents. */
export const extractTOC = (nodes: GuideArticleNode[]): string[] =>
  nodes.flatMap((node) => headingsOf(parseHTMLToBlocks(htmlOf(node))));

function readingMinutes(nodes: GuideArticleNode[]): number {
  const words = nodes.flatMap((node) => stripTags(htmlOf(node)).split(/\s+/).filter(Boolean));
  return Math.max(1, Math.round(words.length / WORDS_PER_MINUTE));
}

export function readArticle({ nodes, ...article }: GuideArticle): ReadArticle {
  const headings: string[] = [];
  const parts = nodes.map((node) => {
    const blocks = parseHTMLToBlocks(htmlOf(node));
    const startHeadingIndex = headings.length;
    headings.push(...headingsOf(blocks));
    return { node, blocks, startHeadingIndex };
  });
  return { ...article, parts, headings, minutes: readingMinutes(nodes) };
}

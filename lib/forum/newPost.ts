import { apiJson } from '@/lib/api/client';
import {
  asObject,
  asText,
  boundedObjectArray,
  isObject,
  readNumber,
  readOptionalNumber,
} from '@/lib/api/read';
import { toHexColour } from './colour';
import { legacyCategoryOf } from './topics';

export const MAX_TOPICS = 3;

export const FORUM_NATIONAL_PARKS = [
  'Lake District',
  'Yorkshire Dales',
  'Peak District',
  'Snowdonia',
  'Brecon Beacons',
  'Dartmoor',
  'Exmoor',
];

interface ForumLinkedFell {
  id: number;
  name: string;
  slug: string;
  metres: number;
  classification: { name: string; color: string };
  /** The same classification, with a colour that the app can draw. */
  list: { name: string; colour: string };
}

export interface PostDraft {
  topics: string[];
  title: string;
  body: string;
  fells: ForumLinkedFell[];
  /** "" for none. */
  nationalPark: string;
  area: string;
}

export const EMPTY_DRAFT: PostDraft = {
  topics: [],
  title: '',
  body: '',
  fells: [],
  nationalPark: '',
  area: '',
};

export const hasTitleAndText = ({ title, body }: PostDraft) => title.trim() !== '' && body.trim() !== '';

export const hasContent = ({ topics, title, body, fells, nationalPark, area }: PostDraft) =>
  topics.length > 0 ||
  fells.length > 0 ||
  [title, body, nationalPark, area].some((text) => text.trim() !== '');

/** Removes the topic, or adds it if there is room. */
export function toggleTopic(topics: string[], slug: string): string[] {
  if (topics.includes(slug)) return topics.filter((topic) => topic !== slug);
  return topics.length < MAX_TOPICS ? [...topics, slug] : topics;
}

/** The post in the form that the service expects, without its files. */
export function postContent({ topics, title, body, fells, nationalPark, area }: PostDraft) {
  const list = (values: unknown[]) => (fells.length > 0 ? JSON.stringify(values) : null);
  return {
    title: title.trim(),
    bodyText: body.trim(),
    topics,
    categorySlug: legacyCategoryOf(topics),
    fellSlug: list(fells.map(({ slug }) => slug)),
    fellName: list(fells.map(({ name }) => name)),
    fellClassification: list(fells.map(({ classification }) => classification)),
    nationalPark: nationalPark || null,
    area: area || null,
  };
}

const readFells = (value: unknown): ForumLinkedFell[] =>
  boundedObjectArray(value, 100).flatMap(({ classification, ...fell }) => {
    const id = readNumber(fell.id);
    const [name, slug] = [asText(fell.name)?.trim(), asText(fell.slug)?.trim()];
    const { name: listName, color } = isObject(classification) ? classification : {};
    if (!Number.isSafeInteger(id) || !name || !slug) return [];
    if (typeof listName !== 'string' || typeof color !== 'string') return [];
    return {
      id: id!,
      name,
      slug,
      metres: readOptionalNumber(fell.metres) ?? 0,
      classification: { name: listName, color },
      list: { name: listName, colour: toHexColour(color) },
    };
  });

export const searchForumFells = async (text: string, signal: AbortSignal) => {
  const path = `/forum/fells/search?q=${encodeURIComponent(text)}`;
  return readFells(asObject(await apiJson(path, { signal, redirectOnUnauthorized: false })).fells);
};

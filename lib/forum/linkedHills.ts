import { asText, boundedObjectArray, boundedStringArray, isObject, parseJson } from '@/lib/api/read';
import { safeColour } from './colour';

/**
 * The service sends a post's hills as three strings, each a JSON list: names, slugs, and classifications with
 * a name and a colour. Entries at the same index belong to the same hill.
 */

const MAX_HILLS = 100;

interface ForumFellClassification {
  name: string;
  color: string;
}

interface ForumFellPill {
  name: string;
  /** Empty for a hill without a page. */
  slug: string;
  color: string;
}

/** Early posts have a bare name instead of a JSON list. It counts as a list of one. */
function readList(text: string | null): unknown[] {
  if (!text) return [];
  const value = parseJson(text);
  if (value === undefined) return [text];
  return Array.isArray(value) ? value : [value];
}

const listOrNull = (list: unknown[]) => (list.length > 0 ? JSON.stringify(list) : null);

export function normaliseFellStringList(value: unknown): string | null {
  const text = asText(value);
  if (!text?.trim()) return null;
  const names = boundedStringArray(readList(text))
    .map((name) => name.trim().slice(0, 500))
    .filter(Boolean);
  return listOrNull(names.slice(0, MAX_HILLS));
}

export function normaliseFellClassifications(value: unknown): string | null {
  const list = parseJson(asText(value));
  return listOrNull(
    boundedObjectArray(list, MAX_HILLS).map(
      ({ name, color }): ForumFellClassification => ({
        name: asText(name, 200) ?? '',
        color: safeColour(color),
      }),
    ),
  );
}

export function parseFellsWithClassification(
  fellName: string | null,
  fellSlug: string | null,
  fellClassification: string | null,
  fallbackColour: string,
): ForumFellPill[] {
  const texts = (text: string | null) => boundedStringArray(readList(text), MAX_HILLS);
  const slugs = texts(fellSlug);
  const classifications = parseJson(fellClassification);
  return texts(fellName).map((name, index) => {
    const classification = Array.isArray(classifications) ? classifications[index] : undefined;
    const color = isObject(classification) ? asText(classification.color) : null;
    return { name, slug: slugs[index] ?? '', color: color || fallbackColour };
  });
}

import { asObject, asText, type JsonObject, readDateText, readRecords, readText } from '@/lib/api/read';

export interface GuideCategoryPageEntry {
  id: string;
  slug: string;
  title: string;
  excerpt: string;
  coverImage: string | null;
  createdAt: string | null;
}

export interface GuideCategoryPage {
  category: { title: string; description: string; imageUrl: string | null };
  pages: GuideCategoryPageEntry[];
}

const MOST_PAGES = 5000;

function readPage({ id, createdAt, ...page }: JsonObject): GuideCategoryPageEntry | null {
  const slug = readText(page.slug, 300);
  const title = readText(page.title, 500);
  if (!slug || !title) return null;
  return {
    id: typeof id === 'number' || typeof id === 'string' ? String(id).slice(0, 300) : String(page.slug),
    slug,
    title,
    excerpt: asText(page.excerpt, 10_000) ?? '',
    coverImage: asText(page.coverImage, 4096),
    createdAt: readDateText(createdAt),
  };
}

export function normaliseGuideCategoryPayload(raw: unknown): GuideCategoryPage | null {
  const reply = asObject(raw);
  const { title: written, description, imageUrl } = asObject(reply.category);
  const title = readText(written, 500);
  if (!title) return null;
  return {
    category: { title, description: asText(description, 10_000) ?? '', imageUrl: asText(imageUrl, 4096) },
    pages: readRecords(reply.pages, MOST_PAGES, readPage),
  };
}

/** An article with its number in the whole collection, from 1. */
export interface NumberedPage {
  number: number;
  page: GuideCategoryPageEntry;
}

/** By title, as typed: blanks at the ends are looked for too. */
export function pagesWith(pages: GuideCategoryPageEntry[], search: string): NumberedPage[] {
  const numbered = pages.map((page, index) => ({ number: index + 1, page }));
  const wanted = search.trim() && search.toLowerCase();
  return numbered.filter(({ page }) => page.title.toLowerCase().includes(wanted));
}

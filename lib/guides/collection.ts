import { asObject, asText, isObject, readDateText, readRecords, readText } from '@/lib/api/read';

export interface GuideCategoryPageEntry {
  id: string;
  slug: string;
  title: string;
  excerpt: string;
  coverImage: string | null;
  createdAt: string | null;
  /** From 1, in the whole collection. */
  number: number;
}

export interface GuideCategoryPage {
  title: string;
  description: string;
  imageUrl: string | null;
  pages: GuideCategoryPageEntry[];
}

const MOST_PAGES = 5000;

export function normaliseGuideCategoryPayload(raw: unknown): GuideCategoryPage | null {
  const { category, pages } = asObject(raw);
  const title = isObject(category) && readText(category.title, 500);
  if (!isObject(category) || !title) return null;
  const entries = readRecords(pages, MOST_PAGES, (entry) => {
    const slug = readText(entry.slug, 300);
    const pageTitle = readText(entry.title, 500);
    if (!slug || !pageTitle) return null;
    const { id, createdAt } = entry;
    return {
      id: typeof id === 'number' || typeof id === 'string' ? String(id).slice(0, 300) : String(entry.slug),
      slug,
      title: pageTitle,
      excerpt: asText(entry.excerpt, 10_000) ?? '',
      coverImage: asText(entry.coverImage, 4096),
      createdAt: readDateText(createdAt),
    };
  });
  return {
    title,
    description: asText(category.description, 10_000) ?? '',
    imageUrl: asText(category.imageUrl, 4096),
    pages: entries.map((entry, index) => ({ ...entry, number: index + 1 })),
  };
}

/** By title, as typed: blanks at the ends are looked for too. */
export const pagesWith = (pages: GuideCategoryPageEntry[], search: string) =>
  search.trim() ? pages.filter(({ title }) => title.toLowerCase().includes(search.toLowerCase())) : pages;

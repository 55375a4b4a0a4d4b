import { asText, readDateText } from '@/lib/api/read';
import { listOf, type Read, rawText, recordReader, text, trimmedText } from '@/lib/api/record';

const MAX_PAGES = 5000;

const readPage = recordReader(
  {
    id: (value, { slug }) =>
      typeof value === 'number' || typeof value === 'string' ? String(value).slice(0, 300) : asText(slug),
    slug: trimmedText(300),
    title: trimmedText(500),
    excerpt: text(10_000, ''),
    coverImage: rawText(4096),
    createdAt: readDateText,
  },
  'id',
  'slug',
  'title',
);

export type GuideCategoryPageEntry = Read<typeof readPage>;

export const normaliseGuideCategoryPayload = recordReader(
  {
    category: recordReader(
      { title: trimmedText(500), description: text(10_000, ''), imageUrl: rawText(4096) },
      'title',
    ),
    pages: listOf(MAX_PAGES, readPage),
  },
  'category',
);

export type GuideCategoryPage = Read<typeof normaliseGuideCategoryPayload>;

/** An article with its number in the whole collection, from 1. */
export interface NumberedPage {
  number: number;
  page: GuideCategoryPageEntry;
}

/** Finds articles by title. Spaces at the ends of the search text count too. */
export function searchPages(pages: GuideCategoryPageEntry[], search: string): NumberedPage[] {
  const numbered = pages.map((page, index) => ({ number: index + 1, page }));
  const wanted = search.trim() && search.toLowerCase();
  return numbered.filter(({ page }) => page.title.toLowerCase().includes(wanted));
}

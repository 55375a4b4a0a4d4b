import { asObject, readCount, readNonNegative, readPositiveId, readRecords } from '@/lib/api/read';
import { count, isTrue, type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';
import { fetchJsonAsVisitor } from '@/lib/session/asUser';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from './classificationColours';
import { type Country, classificationCountries } from './countries';

const MAX_LISTS = 2000;
const NO_RANK = 999;
const OTHER_COLOUR = '#5d7a52';

/** A hill list with the user's progress. */
const readSummary = recordReader(
  {
    id: readPositiveId,
    slug: trimmedText(),
    title: trimmedText(),
    description: rawText(Infinity, ''),
    /** It covers a whole country. */
    isNational: isTrue,
    /** The best known lists have the lowest ranks. */
    rank: (value) => readNonNegative(value) || NO_RANK,
    totalFells: (value, sent) => readCount(value ?? sent.count),
    baggedFells: count,
    countries: (value, { slug }) => classificationCountries(String(slug).trim(), value),
  },
  'id',
  'slug',
  'title',
);

export type ClassificationSummary = Read<typeof readSummary>;

/**
 * The share of a list's hills that the user has summited, from 0 to 1. It can exceed 1 if the service's counts don't
 * match.
 */
export const completionOf = ({
  baggedFells,
  totalFells,
}: Pick<ClassificationSummary, 'baggedFells' | 'totalFells'>) =>
  totalFells > 0 ? baggedFells / totalFells : 0;

/** The hill lists, most complete first. */
export const readListLibrary = (reply: unknown): ClassificationSummary[] =>
  readRecords(asObject(reply).classifications, MAX_LISTS, readSummary).sort(
    (a, b) => completionOf(b) - completionOf(a) || a.rank - b.rank,
  );

export const loadListLibrary = async (signal: AbortSignal) =>
  readListLibrary(await fetchJsonAsVisitor('/classifications', { signal }));

export const listColour = (slug: string): string =>
  CLASSIFICATION_COLOURS.get(normalizeIconKey(slug)) ?? OTHER_COLOUR;

const byTitle = new Intl.Collator('en-GB', { sensitivity: 'base' });

/** The lists of a country, or of all countries, whose title or description contains the text. */
export function filterLists(
  lists: readonly ClassificationSummary[],
  country: Country | 'All',
  text: string,
): ClassificationSummary[] {
  const wanted = text.trim().toLocaleLowerCase('en-GB');
  return lists
    .filter(
      ({ totalFells, countries, title, description }) =>
        totalFells > 0 &&
        (country === 'All' || countries.includes(country)) &&
        `${title}\n${description}`.toLocaleLowerCase('en-GB').includes(wanted),
    )
    .sort((a, b) => byTitle.compare(a.title, b.title));
}

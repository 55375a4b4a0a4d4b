import {
  asObject,
  asText,
  type JsonObject,
  readAmount,
  readCount,
  readPositiveId,
  readRecords,
  readText,
} from '@/lib/api/read';
import { askAsVisitor } from '@/lib/session/asUser';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from './classificationColours';
import { type Country, classificationCountries } from './countries';

/** A hill list with how far the user has come. */
export interface ClassificationSummary {
  id: number;
  slug: string;
  title: string;
  description: string;
  /** It covers a whole country. */
  isNational: boolean;
  /** The best known ones come first. */
  rank: number;
  totalFells: number;
  baggedFells: number;
  countries: readonly Country[];
}

const MOST_LISTS = 2000;
const NO_RANK = 999;
const OTHER_COLOUR = '#5d7a52';

function readSummary(value: JsonObject): ClassificationSummary | null {
  const [id, slug, title] = [
    readPositiveId(value.id),
    readText(value.slug, Infinity),
    readText(value.title, Infinity),
  ];
  if (!id || !slug || !title) return null;
  return {
    id,
    slug,
    title,
    description: asText(value.description) ?? '',
    isNational: value.isNational === true,
    rank: readAmount(value.rank) || NO_RANK,
    totalFells: readCount(value.totalFells ?? value.count),
    baggedFells: readCount(value.baggedFells),
    countries: classificationCountries(slug, value.countries),
  };
}

/** The share of a list's hills that the user has summited, from 0 to 1; above that when the service counts oddly. */
export const completionOf = ({
  baggedFells,
  totalFells,
}: Pick<ClassificationSummary, 'baggedFells' | 'totalFells'>) =>
  totalFells > 0 ? baggedFells / totalFells : 0;

/** The hill lists, those that the user has come furthest with first. */
export const readListLibrary = (reply: unknown): ClassificationSummary[] =>
  readRecords(asObject(reply).classifications, MOST_LISTS, readSummary).sort(
    (a, b) => completionOf(b) - completionOf(a) || a.rank - b.rank,
  );

export const loadListLibrary = async (signal: AbortSignal) =>
  readListLibrary(await askAsVisitor('/classifications', { signal }));

export const listColour = (slug: string): string =>
  CLASSIFICATION_COLOURS.get(normalizeIconKey(slug)) ?? OTHER_COLOUR;

const byTitle = new Intl.Collator('en-GB', { sensitivity: 'base' });

/** The lists of a country, or of all, whose title or description holds the text. */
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

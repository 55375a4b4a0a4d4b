import { asObject, readCount, readDateText, readNonNegative, readNumber } from '@/lib/api/read';
import { count, isTrue, listOf, type Read, recordReader, trimmedText } from '@/lib/api/record';
import {
  classificationLabelColor,
  FELL_BADGE_COLORS,
  FELL_CLASSIFICATION_PRIORITY,
  type FellClassificationFlag,
} from '@/lib/hills/classifications';
import { readSixDigitColour } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';

const MAX_FELLS_IN_A_PAGE = 100;
const MAX_LISTS = 250;

const LISTS = Object.fromEntries(FELL_CLASSIFICATION_PRIORITY.map((list) => [list, isTrue])) as Record<
  FellClassificationFlag,
  typeof isTrue
>;

const readFell = recordReader(
  {
    ...LISTS,
    id: (value) => (value === null || value === undefined ? null : String(value).slice(0, 300)),
    name: trimmedText(500),
    slug: trimmedText(500),
    metres: readNonNegative,
    baggedAt: readDateText,
  },
  'id',
  'name',
);

export type SummitLogFell = Read<typeof readFell>;

/** How far a walker has come in one hill list. */
const readProgress = recordReader(
  {
    /** The list's flag, such as "isMunro". */
    key: trimmedText(100),
    label: trimmedText(200),
    count: (value, { total }) => Math.min(readNonNegative(total), readNonNegative(value)),
    total: (value) => readNonNegative(value) || null,
    color: readSixDigitColour,
  },
  'key',
  'label',
  'total',
);

export type SummitLogClassProgress = Read<typeof readProgress>;

const readPage = recordReader({
  name: trimmedText(500, 'User'),
  /** The walker keeps it private. */
  locked: isTrue,
  uniqueCount: count,
  repeatCount: count,
  latestDate: readDateText,
  highestFell: recordReader({ name: trimmedText(500), metres: readNonNegative }, 'name'),
  fells: listOf(MAX_FELLS_IN_A_PAGE, readFell),
  classProgress: listOf(MAX_LISTS, readProgress),
});

/** One page of a walker's summited hills, with the figures for the whole log. */
export interface SummitLogPage extends Read<typeof readPage> {
  pagination: { page: number; total: number; hasMore: boolean; nextPage: number | null };
}

function positiveInteger(value: unknown, fallback: number): number {
  const number = readNumber(value);
  return Number.isSafeInteger(number) && number! >= 1 ? number! : fallback;
}

export function normaliseSummitLogPage(reply: unknown, requestedPage = 1): SummitLogPage | null {
  const found = readPage(reply);
  if (!found) return null;
  const { pagination, uniqueCount } = asObject(reply);
  const paging = asObject(pagination);
  const page = positiveInteger(paging.page, requestedPage);
  const next = positiveInteger(paging.nextPage, page + 1);
  const hasMore = paging.hasMore === true && next > page && found.fells.length > 0;
  const total = readCount(paging.total ?? uniqueCount ?? found.fells.length);
  return { ...found, pagination: { page, total, hasMore, nextPage: hasMore ? next : null } };
}

export const classProgressColor = ({ key, label, color }: SummitLogClassProgress): string => {
  const ofLabel = classificationLabelColor(label);
  return FELL_BADGE_COLORS.get(key) ?? (ofLabel === colours.muted ? (color ?? ofLabel) : ofLabel);
};

/** "isMunro" gives "munro". The page of the hill list also accepts such older forms of its address. */
export const classProgressSlug = ({ key }: SummitLogClassProgress): string =>
  key === 'isWainwrightOutlying' ? 'outlying' : key.replace(/^is/, '').toLowerCase();

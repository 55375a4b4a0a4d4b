import {
  asObject,
  isObject,
  type JsonObject,
  readAmount,
  readCount,
  readDateText,
  readNumber,
  readRecords,
  readText,
} from '@/lib/api/read';
import {
  classificationLabelColor,
  FELL_BADGE_COLORS,
  FELL_CLASSIFICATION_PRIORITY,
  type FellClassificationFlag,
} from '@/lib/hills/classifications';
import { colours } from '@/lib/ui/theme';

export type SummitLogFell = Record<FellClassificationFlag, boolean> & {
  id: string;
  name: string;
  slug: string | null;
  metres: number;
  baggedAt: string | null;
};

/** How far a walker has come in one hill list. */
export interface SummitLogClassProgress {
  /** The list's flag, such as "isMunro". */
  key: string;
  label: string;
  count: number;
  total: number;
  color: string | null;
}

/** One page of the hills that a walker has stood on, with what is true of all of them. */
export interface SummitLogPage {
  name: string;
  /** The walker keeps it private. */
  locked: boolean;
  uniqueCount: number;
  repeatCount: number;
  latestDate: string | null;
  highestFell: { name: string; metres: number } | null;
  fells: SummitLogFell[];
  classProgress: SummitLogClassProgress[];
  pagination: { page: number; total: number; hasMore: boolean; nextPage: number | null };
}

const MOST_FELLS_IN_A_PAGE = 100;
const MOST_LISTS = 250;

function positiveInteger(value: unknown, fallback: number): number {
  const number = readNumber(value);
  return Number.isSafeInteger(number) && number! >= 1 ? number! : fallback;
}

function readFell(entry: JsonObject): SummitLogFell | null {
  const name = readText(entry.name, 500);
  if (entry.id === null || entry.id === undefined || !name) return null;
  const flags = FELL_CLASSIFICATION_PRIORITY.map((flag) => [flag, entry[flag] === true]);
  return {
    ...(Object.fromEntries(flags) as Record<FellClassificationFlag, boolean>),
    id: String(entry.id).slice(0, 300),
    name,
    slug: readText(entry.slug, 500),
    metres: readAmount(entry.metres),
    baggedAt: readDateText(entry.baggedAt),
  };
}

function readProgress({ key, label, count, total, color }: JsonObject): SummitLogClassProgress | null {
  const [flag, name, whole] = [readText(key, 100), readText(label, 200), readAmount(total)];
  if (!flag || !name || whole === 0) return null;
  const isHex = typeof color === 'string' && /^#[\da-f]{6}$/i.test(color);
  return {
    key: flag,
    label: name,
    count: Math.min(whole, readAmount(count)),
    total: whole,
    color: isHex ? color : null,
  };
}

export function normaliseSummitLogPage(reply: unknown, requestedPage = 1): SummitLogPage | null {
  if (!isObject(reply)) return null;
  const fells = readRecords(reply.fells, MOST_FELLS_IN_A_PAGE, readFell);
  const paging = asObject(reply.pagination);
  const page = positiveInteger(paging.page, requestedPage);
  const next = positiveInteger(paging.nextPage, page + 1);
  const hasMore = paging.hasMore === true && next > page && fells.length > 0;
  const { name: highest, metres } = asObject(reply.highestFell);
  const highestName = readText(highest, 500);
  return {
    name: readText(reply.name, 500) ?? 'User',
    locked: reply.locked === true,
    uniqueCount: readCount(reply.uniqueCount),
    repeatCount: readCount(reply.repeatCount),
    latestDate: readDateText(reply.latestDate),
    highestFell: highestName ? { name: highestName, metres: readAmount(metres) } : null,
    fells,
    classProgress: readRecords(reply.classProgress, MOST_LISTS, readProgress),
    pagination: {
      page,
      total: readCount(paging.total ?? reply.uniqueCount ?? fells.length),
      hasMore,
      nextPage: hasMore ? next : null,
    },
  };
}

export const classProgressColor = ({ key, label, color }: SummitLogClassProgress): string => {
  const ofLabel = classificationLabelColor(label);
  return FELL_BADGE_COLORS.get(key) ?? (ofLabel === colours.muted ? (color ?? ofLabel) : ofLabel);
};

/** "isMunro" gives "munro": the hill list's page reads its address in all older forms. */
export const classProgressSlug = ({ key }: SummitLogClassProgress): string =>
  key === 'isWainwrightOutlying' ? 'outlying' : key.replace(/^is/, '').toLowerCase();

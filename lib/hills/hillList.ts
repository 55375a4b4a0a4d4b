import { ApiError } from '@/lib/api/client';
import {
  asNonEmptyText,
  asObject,
  isObject,
  readCount,
  readNonNegative,
  readNumber,
  readRecords,
} from '@/lib/api/read';
import { summitLogged, walkChanges } from '@/lib/changes/summitLogged';
import { requestAsVisitor } from '@/lib/session/asUser';
import { createPages } from '@/lib/ui/pages';
import { type HillListFell, readHillListFell } from './hillRow';
import { summitEdits } from './summits';

export interface ClassificationHillQuery {
  search: string;
  sort: 'name' | 'height';
  order: 'asc' | 'desc';
  /** Shows all hills, only summited ones, or only those still to do. */
  status: '' | 'bagged' | 'unbagged';
}

export const ALL_BY_NAME: ClassificationHillQuery = { search: '', sort: 'name', order: 'asc', status: '' };

/** The list's title, description and figures. */
export interface ClassificationHeader {
  title: string;
  description: string;
  /** HTML. */
  richDescription: string;
  /** The number of hills that match the query. */
  found: number;
  /** The number of hills on the list. */
  total: number;
  bagged: number;
  highestMetres: number | null;
  lowestMetres: number | null;
}

const PAGE_SIZE = 25;
const MAX_ROWS = 10_000;
const MAX_HELD = 50_000;

const height = (value: unknown) => (readNumber(value) === undefined ? null : readNonNegative(value));

function readHeader(reply: Record<string, unknown>, slug: string): ClassificationHeader {
  const list = asObject(reply.classification);
  return {
    title: asNonEmptyText(list.title, 500) ?? slug,
    description: asNonEmptyText(list.description, 10_000) ?? '',
    richDescription: asNonEmptyText(list.richDescription, 100_000) ?? '',
    found: readCount(reply.totalFells),
    total: readCount(reply.overallTotalFells ?? reply.totalFells),
    bagged: readCount(reply.baggedCount),
    highestMetres: height(reply.highestMetres),
    lowestMetres: height(reply.lowestMetres),
  };
}

/** The hills that match a query, in pages. Each page also brings the list's header. */
export const createHillPages = (
  slug: string,
  query: ClassificationHillQuery,
  onHeader: (header: ClassificationHeader) => void,
) =>
  createPages<HillListFell>({
    edits: summitEdits,
    pageSize: PAGE_SIZE,
    max: MAX_HELD,
    outdatedBy: walkChanges,
    // Summits logged in this list don't reload it. A hill that the user has just ticked off must stay in place, even if
    // the filter would now hide it.
    outdatedElsewhereBy: [summitLogged],
    reloadsAllPages: true,
    async load(page, signal) {
      if (!slug) throw new Error('Classification not found');
      const { search, sort, order, status } = query;
      const parameters = new URLSearchParams({
        page: String(page),
        pageSize: String(PAGE_SIZE),
        sort,
        order,
      });
      if (search) parameters.set('q', search);
      if (status) parameters.set('status', status);
      const reply = await requestAsVisitor(`/classifications/${encodeURIComponent(slug)}?${parameters}`, {
        signal,
        redirectOnUnauthorized: false,
      });
      const body = await reply.json();
      if (!isObject(body)) throw new ApiError('Invalid classification response');
      if (!signal.aborted) onHeader(readHeader(body, slug));
      const items = readRecords(body.fells, MAX_ROWS, readHillListFell);
      const isLast = items.length === 0 || readCount(body.totalPages) <= page;
      return { items, nextPage: isLast ? null : page + 1 };
    },
  });

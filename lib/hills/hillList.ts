import { ApiError } from '@/lib/api/client';
import { asObject, cutText, isObject, readAmount, readCount, readNumber, readRecords } from '@/lib/api/read';
import { walkChanges } from '@/lib/changes/summitLogged';
import { requestAsVisitor } from '@/lib/session/asUser';
import { createPages } from '@/lib/ui/pages';
import { type HillListFell, readHillListFell } from './hillRow';
import { summitEdits } from './summits';

export interface ClassificationHillQuery {
  search: string;
  sort: 'name' | 'height';
  order: 'asc' | 'desc';
  /** Which hills: all, those summited, or those not yet. */
  status: '' | 'bagged' | 'unbagged';
}

export const ALL_BY_NAME: ClassificationHillQuery = { search: '', sort: 'name', order: 'asc', status: '' };

/** What the page says of the list itself. */
export interface ClassificationHeader {
  title: string;
  description: string;
  /** HTML. */
  richDescription: string;
  /** Hills that the query finds. */
  found: number;
  /** Hills of the list. */
  total: number;
  bagged: number;
  highestMetres: number | null;
  lowestMetres: number | null;
}

const PAGE_SIZE = 25;
const MOST_ROWS = 10_000;
const MOST_HELD = 50_000;

const height = (value: unknown) => (readNumber(value) === undefined ? null : readAmount(value));

function readHeader(reply: Record<string, unknown>, slug: string): ClassificationHeader {
  const list = asObject(reply.classification);
  return {
    title: cutText(list.title, 500) ?? slug,
    description: cutText(list.description, 10_000) ?? '',
    richDescription: cutText(list.richDescription, 100_000) ?? '',
    found: readCount(reply.totalFells),
    total: readCount(reply.overallTotalFells ?? reply.totalFells),
    bagged: readCount(reply.baggedCount),
    highestMetres: height(reply.highestMetres),
    lowestMetres: height(reply.lowestMetres),
  };
}

/** The hills of a list that a query finds, page by page. Each page brings the list's header along. */
export const createHillPages = (
  slug: string,
  query: ClassificationHillQuery,
  onHeader: (header: ClassificationHeader) => void,
) =>
  createPages<HillListFell>({
    edits: summitEdits,
    most: MOST_HELD,
    // A hill that is ticked off here stays in its row, also where only the others are shown.
    outdatedBy: walkChanges,
    startsAfresh: true,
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
      const items = readRecords(body.fells, MOST_ROWS, readHillListFell);
      const isLast = items.length === 0 || readCount(body.totalPages) <= page;
      return { items, nextPage: isLast ? null : page + 1 };
    },
  });

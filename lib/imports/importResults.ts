import { webApi } from '@/lib/api/address';
import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import type { Page } from '@/lib/ui/pages';
import {
  type ImportBatch,
  type ImportedActivityRow,
  loadImportedActivityRows,
  normaliseImportBatches,
  normaliseImportJob,
  positiveImportId,
  validImportJobId,
} from './importBatches';

const MAX_PAGES = 200;

/** What the address of the screen asks for: one import, or the list of all. */
type ImportLink = { kind: 'history' } | { kind: 'notification' | 'job'; id: string } | { kind: 'invalid' };

export function readImportLink(notificationId: unknown, jobId: unknown): ImportLink {
  const [notification, job] = [positiveImportId(notificationId), validImportJobId(jobId)];
  const isInvalid =
    (notificationId !== undefined && !notification) || (jobId !== undefined && !job) || (notification && job);
  if (isInvalid) return { kind: 'invalid' };
  if (notification) return { kind: 'notification', id: notification };
  return job ? { kind: 'job', id: job } : { kind: 'history' };
}

/** Loads one page of notifications, and returns the finished imports in it. */
async function loadImportPage(page: number, signal: AbortSignal): Promise<Page<ImportBatch>> {
  const reply = asObject(await fetchJsonAsUser(`/notifications?page=${page}&limit=50`, { signal }));
  const { hasMore, nextPage } = asObject(reply.pagination);
  return {
    items: normaliseImportBatches(reply.notifications),
    nextPage: hasMore === true && nextPage === page + 1 ? nextPage : null,
  };
}

/** Loads page after page until one contains a wanted import, but at most `max` pages. */
async function findImports(
  from: number,
  max: number,
  signal: AbortSignal,
  isSought: (batch: ImportBatch) => boolean = () => true,
): Promise<Page<ImportBatch>> {
  let found = await loadImportPage(from, signal);
  for (let read = 1; read < max && found.nextPage !== null && !found.items.some(isSought); read++) {
    found = await loadImportPage(found.nextPage, signal);
  }
  return found;
}

async function findNotification(id: string, signal: AbortSignal): Promise<ImportBatch | undefined> {
  const isSought = (batch: ImportBatch) => batch.id === id;
  return (await findImports(1, MAX_PAGES, signal, isSought)).items.find(isSought);
}

/** One import, with the rows that have been loaded so far. */
export interface OneImport extends ImportBatch {
  rows: ImportedActivityRow[];
}

const ROWS_IN_A_STEP = 12;
const nobodyAborts = () => new AbortController().signal;

const loadRows = (ids: readonly number[], signal: AbortSignal) =>
  loadImportedActivityRows(
    ids,
    async (id) => {
      const reply = await requestAsUser(`/activity/${id}`, { signal, throwOnHttpError: false });
      return { status: reply.status, body: reply.ok ? await reply.json() : undefined };
    },
    signal,
  );

export async function loadImport(
  { kind, id }: { kind: 'notification' | 'job'; id: string },
  signal: AbortSignal,
): Promise<OneImport> {
  const batch =
    kind === 'notification'
      ? await findNotification(id, signal)
      : normaliseImportJob(asObject(await fetchJsonAsUser(webApi(`/import-jobs/${id}`), { signal })).job);
  if (!batch) {
    throw new Error('This import is no longer available. Open Import history to find your other imports.');
  }
  return { ...batch, rows: await loadRows(batch.routeIds.slice(0, ROWS_IN_A_STEP), signal) };
}

export const hasMoreRows = ({ routeIds, rows }: OneImport) => rows.length < routeIds.length;

export async function loadMoreRows(found: OneImport): Promise<OneImport> {
  const { routeIds, rows } = found;
  const next = routeIds.slice(rows.length, rows.length + ROWS_IN_A_STEP);
  return { ...found, rows: [...rows, ...(await loadRows(next, nobodyAborts()))] };
}

export async function retryFailedRows(found: OneImport): Promise<OneImport> {
  const failed = found.rows.filter(({ status }) => status === 'failed').map(({ id }) => id);
  const again = new Map((await loadRows(failed, nobodyAborts())).map((row) => [row.id, row]));
  return { ...found, rows: found.rows.map((row) => again.get(row.id) ?? row) };
}

/** Whole pages may contain no imports. One load reads at most this many pages. */
const PAGES_IN_A_STEP = 10;

export const loadLatestImports = (signal: AbortSignal) => findImports(1, PAGES_IN_A_STEP, signal);

export async function loadOlderImports(found: Page<ImportBatch>): Promise<Page<ImportBatch>> {
  const { items, nextPage } = await findImports(found.nextPage!, PAGES_IN_A_STEP, nobodyAborts());
  const known = new Set(found.items.map(({ id }) => id));
  return { items: [...found.items, ...items.filter(({ id }) => !known.has(id))], nextPage };
}

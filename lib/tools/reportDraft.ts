import { createStore } from 'zustand/vanilla';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { firstParam, type RouteParams } from '@/lib/navigation/params';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { type FeedbackReport, MAX_DESCRIPTION_LENGTH, reportedPage, SCREENSHOTS } from './report';

interface Content extends FeedbackReport {
  /** What the app wrote into the description, such as the name of a hill. */
  prefilled: string;
  /** Names the place in the app from which the form was last opened. */
  place: string;
}

export const placeOf = ({ from, pagePath, prefill }: RouteParams) =>
  [from, pagePath, prefill].map(firstParam).join('|');

/** A new report, for a form that was opened with these route parameters. */
export function createReportDraft(params: RouteParams) {
  const prefilled = firstParam(params.prefill).slice(0, MAX_DESCRIPTION_LENGTH);
  return {
    store: createStore<Content>(() => ({
      type: 'issue',
      description: prefilled,
      prefilled,
      pageUrl: reportedPage(firstParam(params.pagePath), firstParam(params.from)),
      openedAt: new Date().toISOString(),
      place: placeOf(params),
    })),
    screenshots: createPickedFiles<string>(SCREENSHOTS),
    keys: createIdempotencyKeys(),
  };
}

export type ReportDraft = ReturnType<typeof createReportDraft>;

/** Whether the user would lose something without this report. What the app wrote doesn't count. */
export const isWorthKeeping = (
  { description, prefilled }: Pick<Content, 'description' | 'prefilled'>,
  files: readonly unknown[],
) => files.length > 0 || (description.trim() !== '' && description !== prefilled);

/** The newest comes last. While one is being sent, the user may write another. */
const reports = new Set<ReportDraft>();

/** Keeps the report while the user looks something up elsewhere in the app. */
export function keepReport(draft: ReportDraft) {
  reports.add(draft);
}

/** The newest unsent report that was kept. One that is being sent doesn't count. */
export function keptReport(): ReportDraft | null {
  const isUnsent = ({ store, screenshots }: ReportDraft) => {
    const { files, isLocked } = screenshots.store.getState();
    return !isLocked && isWorthKeeping(store.getState(), files);
  };
  return [...reports].findLast(isUnsent) ?? null;
}

/** Call this once the report is sent or discarded. */
export function forgetReport(draft: ReportDraft) {
  draft.screenshots.close();
  reports.delete(draft);
}

onAccountChange(() => reports.forEach(forgetReport));

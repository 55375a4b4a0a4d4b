import { isObject } from '@/lib/api/read';

/** These match temporary failures, which are worth a retry: the service was busy or down, or the signal was lost. */
const TRANSIENT_STATUS = /\bHTTP(?: status code)?\s*(?:408|425|429|500|502|503|504)\b/i;
const LOST_CONNECTION =
  /\b(?:timed out|time out|timeout|temporary|temporarily|network|connection (?:lost|reset|closed|refused|abort)|host unreachable|could not connect|unable to resolve host|failed to connect|socket(?: is)? closed|end of stream|stream was reset)\b/i;
const BUSY = /\b429\b/;

const RETRY_DELAYS_MS = [15_000, 30_000, 60_000, 120_000, 240_000, 480_000];

const isTransientOfflineMapError = (error: string): boolean =>
  TRANSIENT_STATUS.test(error) || LOST_CONNECTION.test(error);

/** How long to wait before this retry, counted from 1. Null if there should be no further retry. */
export function offlineMapRetryDelayMs(error: string, attempt: number): number | null {
  return isTransientOfflineMapError(error) ? (RETRY_DELAYS_MS[attempt - 1] ?? null) : null;
}

export function offlineMapRetryStatus(error: string, delayMs: number): string {
  const cause = BUSY.test(error) ? 'Map service busy' : 'Connection interrupted';
  return `${cause} · retrying automatically in ${Math.max(1, Math.round(delayMs / 1000))}s`;
}

/** The message for the user when a download has failed and won't be retried. */
export function offlineMapUserError(error: string | null): string {
  const text = error ?? '';
  if (BUSY.test(text)) {
    return 'The map service stayed busy after automatic retries. Wait a few minutes, then retry this area.';
  }
  if (TRANSIENT_STATUS.test(text)) {
    return 'The map service was temporarily unavailable after automatic retries. Try this area again.';
  }
  if (LOST_CONNECTION.test(text)) {
    return 'The connection was interrupted after automatic retries. Check your signal and try this area again.';
  }
  return 'This area could not be saved. Remove it and try again.';
}

const withTrace = (message: string, trace: unknown) =>
  [message, typeof trace === 'string' ? trace.trim() : ''].filter(Boolean).join(' | ');

/** The raw text of an error, for the log and for the decision whether to retry. */
export function normalizeErrorMessage(error: unknown): string {
  if (typeof error === 'string') return error.trim();
  if (typeof error === 'object' && error !== null && 'message' in error) {
    const { message, stack } = error as { message: unknown; stack?: unknown };
    if (typeof message === 'string') return withTrace(message, stack);
  }
  return 'Unknown offline download error.';
}

const UNKNOWN = 'Unknown error';

/** Turns any thrown value into text for the log. */
export function formatErrorForLog(thrown: unknown): string {
  if (!thrown) return UNKNOWN;
  if (thrown instanceof Error) return withTrace(thrown.message, thrown.stack) || UNKNOWN;
  const told = isObject(thrown) && typeof thrown.message === 'string' ? thrown.message : thrown;
  if (typeof told === 'string') return told.trim() || UNKNOWN;
  try {
    return JSON.stringify(told);
  } catch {
    return String(told);
  }
}

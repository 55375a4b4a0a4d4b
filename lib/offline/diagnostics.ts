import { apiRequest, jsonBody } from '@/lib/api/client';
import { parseJson } from '@/lib/api/read';
import { createQueue, singleFlight } from '@/lib/async';
import { createSignal } from '@/lib/signal';
import {
  accountScopedStorageKey,
  currentAccountScopedStorageKey,
  currentAccountStorageOwner,
  readStored,
} from '@/lib/storage/accountKeys';
import { isLongerThanBytes } from '@/lib/storage/utf8';
import { secureStore } from '@/platform/secureStore';
import { formatErrorForLog } from './downloadErrors';

/**
 * The native map code can crash the whole app during a download. This record says what the app was doing at the time.
 * The app sends it to the service when it next starts.
 */
interface OfflineMapBreadcrumb {
  stage: string;
  timestamp: string;
  details?: unknown;
}

const BREADCRUMB = 'offline-map-download-breadcrumb-v2';
const LOG = 'offline-map-download-debug-log-v2';
/** Keys of records that belong to no account. They may still be on the phone, and are only removed. */
const OWNERLESS_KEYS = ['offline_map_download_breadcrumb_v1', 'offline_map_download_debug_log_v1'];

// The phone's secure storage refuses values of more than 2048 bytes.
const MAX_RECORD_BYTES = 1800;
const MAX_LOG_LINES = 100;
const MAX_LINE_CHARS = 600;

const logChanged = createSignal<[lines: string[]]>();
const enqueue = createQueue();

const now = () => new Date().toISOString();

const remove = (key: string) => secureStore.remove(key).catch(() => {});
const removeOwnerlessKeys = () => Promise.all(OWNERLESS_KEYS.map(remove));

/** Removes the tokens for map tiles, because the log is sent to the service. */
const withoutTokens = (text: string) => text.replace(/\b(offlineToken|access_token)=[^&#\s"'\\]*/gi, '$1=');

const fitsRecord = (text: string) => !isLongerThanBytes(text, MAX_RECORD_BYTES);

export function serialiseOfflineMapBreadcrumb(breadcrumb: OfflineMapBreadcrumb): string {
  try {
    const text = withoutTokens(JSON.stringify(breadcrumb));
    if (fitsRecord(text)) return text;
  } catch {
    // Details that can't be written as JSON are left out, like details that are too long.
  }
  const { stage, timestamp } = breadcrumb;
  const short = { stage: stage.slice(0, 160), timestamp, details: { truncated: true } };
  return withoutTokens(JSON.stringify(short));
}

/** The newest lines that fit; one line is always kept. */
export function trimOfflineMapDiagnosticLog(lines: string[]): string[] {
  const kept = lines
    .filter(Boolean)
    .slice(-MAX_LOG_LINES)
    .map((line) => line.slice(-MAX_LINE_CHARS));
  while (kept.length > 1 && !fitsRecord(JSON.stringify(kept))) kept.shift();
  return kept;
}

async function readLog(key: string | null): Promise<string[]> {
  const stored = key && parseJson(await readStored(key));
  return Array.isArray(stored) ? stored.filter((line) => typeof line === 'string') : [];
}

export const loadOfflineMapDebugLog = async () => readLog(await currentAccountScopedStorageKey(LOG));

/** Returns the logged line, or null if the message is empty or nobody is signed in. */
export async function appendOfflineMapDebugLog(message: string): Promise<string | null> {
  const text = withoutTokens(message.trim());
  const key = await currentAccountScopedStorageKey(LOG);
  if (!text || !key) return null;
  const line = `${now()} ${text}`;
  await enqueue(async () => {
    const lines = trimOfflineMapDiagnosticLog([...(await readLog(key)), line]);
    await secureStore.set(key, JSON.stringify(lines));
    logChanged.emit(lines);
  }).catch(() => {});
  return line;
}

export const logOfflineFailure = (label: string, error: unknown) =>
  appendOfflineMapDebugLog(`${label}: ${formatErrorForLog(error)}`);

export function clearOfflineMapDebugLog(): Promise<void> {
  return enqueue(async () => {
    const key = await currentAccountScopedStorageKey(LOG);
    if (key) await remove(key);
    await removeOwnerlessKeys();
    logChanged.emit([]);
  });
}

/** Calls the listener with the current log, and again after every change. */
export function subscribeOfflineMapDebugLog(listener: (lines: string[]) => void): () => void {
  const end = logChanged.subscribe(listener);
  let isListening = true;
  void enqueue(async () => {
    const lines = trimOfflineMapDiagnosticLog(await loadOfflineMapDebugLog());
    if (isListening) listener(lines);
  });
  return () => {
    isListening = false;
    end();
  };
}

export async function markOfflineMapDownloadStage(stage: string, details?: unknown): Promise<void> {
  const key = await currentAccountScopedStorageKey(BREADCRUMB);
  if (!key) return;
  const logStage = async () =>
    appendOfflineMapDebugLog(`stage:${stage}${details === undefined ? '' : ` ${JSON.stringify(details)}`}`);
  await Promise.allSettled([
    secureStore.set(key, serialiseOfflineMapBreadcrumb({ stage, timestamp: now(), details })),
    logStage(),
  ]);
}

export async function clearOfflineMapDownloadStage(): Promise<void> {
  const key = await currentAccountScopedStorageKey(BREADCRUMB);
  if (key) await remove(key);
  await removeOwnerlessKeys();
}

const sendBreadcrumb = singleFlight(async (token: string) => {
  await removeOwnerlessKeys();
  const owner = await currentAccountStorageOwner();
  const breadcrumbKey = accountScopedStorageKey(owner, BREADCRUMB);
  if (!breadcrumbKey) return;
  const breadcrumb = parseJson(await readStored(breadcrumbKey));
  if (breadcrumb === undefined) return;
  const logs = await readLog(accountScopedStorageKey(owner, LOG));
  const reply = await apiRequest('/offline-map-diagnostics', {
    ...jsonBody({ recoveredAt: now(), logs, breadcrumb }),
    token,
    timeoutMs: 10_000,
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
  if (reply.ok) await remove(breadcrumbKey);
});

/**
 * Sends the breadcrumb that is left if the app ended while it was starting a download. If sending fails, the breadcrumb
 * stays for the next start.
 */
export async function flushOfflineMapCrashDiagnostic(token: string | null): Promise<void> {
  if (token) await sendBreadcrumb(token).catch(() => {});
}

import { offlinePacks } from '@/platform/offlinePacks';
import type {
  OfflinePackHandlers,
  OfflinePackStatus,
  StoredOfflinePack,
} from '@/platform/offlinePacks.types';
import { appendOfflineMapDebugLog } from './diagnostics';
import type { DownloadBatch } from './downloadBatch';
import { normalizeErrorMessage, offlineMapRetryDelayMs, offlineMapRetryStatus } from './downloadErrors';
import type { OfflineMapPack } from './mapPack';
import type { PackRecords } from './packRecords';
import { offlinePackComplete, offlinePackPercentage } from './packStyles';

const MIN_RESUME_INTERVAL_MS = 15_000;

interface Retry {
  attempt: number;
  /** Null once the retry has started. */
  timer: ReturnType<typeof setTimeout> | null;
}

/** Converts a status from the phone's map store to the fields of an `OfflineMapPack`. */
export const packFieldsOf = (status: OfflinePackStatus) => ({
  percentage: offlinePackPercentage(status),
  sizeBytes: Math.max(0, Math.round(status.completedResourceSize)) || 0,
  complete: offlinePackComplete(status),
});

/** Follows the downloads in the phone's map store, and retries those that fail for a temporary reason. */
export class DownloadWatch {
  private readonly retries = new Map<string, Retry>();
  private readonly lastResumeAttemptAt = new Map<string, number>();

  constructor(
    private readonly records: PackRecords,
    private readonly batch: DownloadBatch,
  ) {}

  handlersFor(name: string, owner: string): OfflinePackHandlers {
    return {
      onProgress: (_, status) => this.handleNativeProgress(name, owner, status),
      onError: (stored, error) => this.handleNativeError(name, owner, stored, error),
    };
  }

  async observeNativePack(name: string, owner: string, stored: StoredOfflinePack) {
    await offlinePacks.observe(stored.id, this.handlersFor(name, owner));
    // The store doesn't report progress from before the handlers were set, so ask for the status once.
    this.handleNativeProgress(name, owner, await stored.status());
  }

  /** Resumes a download that stopped, for example because the app was closed. Returns an error text if that fails. */
  async maybeResumePack(name: string, stored: StoredOfflinePack): Promise<string | null> {
    const now = Date.now();
    if (now - (this.lastResumeAttemptAt.get(name) ?? -Infinity) < MIN_RESUME_INTERVAL_MS) return null;
    this.lastResumeAttemptAt.set(name, now);
    void appendOfflineMapDebugLog(`Resuming in-progress offline pack: ${name}`);
    try {
      await stored.resume();
      return null;
    } catch (error) {
      const text = normalizeErrorMessage(error);
      void appendOfflineMapDebugLog(`Could not resume offline pack: ${name} (${text})`);
      return `Could not resume download: ${text}`;
    }
  }

  /** Cancels an area's pending retry and resets its number of attempts. */
  clearRetryState(name: string) {
    const timer = this.retries.get(name)?.timer;
    if (timer) clearTimeout(timer);
    this.retries.delete(name);
  }

  forget(name: string) {
    this.clearRetryState(name);
    this.lastResumeAttemptAt.delete(name);
  }

  forgetAll() {
    for (const name of this.retries.keys()) this.clearRetryState(name);
    this.lastResumeAttemptAt.clear();
  }

  /**
   * The area that an event from the store may change. Null if the account has changed, or if the area is complete or
   * being removed.
   */
  private downloading(name: string, owner: string): OfflineMapPack | null {
    if (owner !== this.records.activeOwnerId || this.records.isCancellationRequested(name)) return null;
    const pack = this.records.get(name);
    return pack && !pack.complete ? pack : null;
  }

  private handleNativeProgress(name: string, owner: string, status: OfflinePackStatus) {
    const pack = this.downloading(name, owner);
    if (!pack) return;
    const figures = packFieldsOf(status);
    const advanced = figures.complete || figures.percentage > pack.percentage;
    if (advanced) this.clearRetryState(name);
    const changed = { ...pack, ...figures, ...(advanced && { error: null, statusMessage: null }) };
    this.records.upsert(changed);
    if (!figures.complete) return;
    this.forget(name);
    this.batch.handleFinished(changed);
  }

  private handleNativeError(name: string, owner: string, stored: StoredOfflinePack, error: unknown) {
    const pack = this.downloading(name, owner);
    if (!pack || pack.error !== null) return;
    const text = normalizeErrorMessage(error);
    if (this.scheduleTransientRetry(pack, owner, stored, text)) return;
    this.forget(name);
    const failed = { ...pack, error: text, statusMessage: null };
    this.records.upsert(failed);
    void appendOfflineMapDebugLog(`Offline download failed (${name}): ${text}`);
    this.batch.handleFinished(failed);
  }

  /** Returns false if the error isn't temporary or no retries are left. */
  private scheduleTransientRetry(
    pack: OfflineMapPack,
    owner: string,
    stored: StoredOfflinePack,
    error: string,
  ): boolean {
    const { name } = pack;
    const last = this.retries.get(name);
    if (last?.timer) return true;
    const attempt = (last?.attempt ?? 0) + 1;
    const delayMs = offlineMapRetryDelayMs(error, attempt);
    if (delayMs === null) return false;
    const timer = setTimeout(() => void this.retry(name, owner, stored, attempt), delayMs);
    this.retries.set(name, { attempt, timer });
    this.records.upsert({ ...pack, statusMessage: offlineMapRetryStatus(error, delayMs) });
    const seconds = Math.round(delayMs / 1000);
    void appendOfflineMapDebugLog(
      `Offline download paused (${name}); automatic retry ${attempt} in ${seconds}s: ${error}`,
    );
    return true;
  }

  private async retry(name: string, owner: string, stored: StoredOfflinePack, attempt: number) {
    this.retries.set(name, { attempt, timer: null });
    void appendOfflineMapDebugLog(`Retrying offline download ${name} (attempt ${attempt}).`);
    try {
      await stored.resume();
      const pack = this.downloading(name, owner);
      if (pack?.error === null) this.records.upsert({ ...pack, statusMessage: 'Retrying download…' });
    } catch (error) {
      this.handleNativeError(name, owner, stored, error);
    }
  }
}

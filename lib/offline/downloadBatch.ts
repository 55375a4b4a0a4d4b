import { clearOfflineMapDownloadStage } from './diagnostics';
import {
  clearOfflineMapDownloadForegroundService,
  finishOfflineMapDownload,
  showOfflineMapDownloadProgress,
} from './downloadNotices';
import { isUnfinished, type OfflineMapPack } from './mapPack';
import type { PackRecords } from './packRecords';

const SAME_PROGRESS_INTERVAL_MS = 4000;

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/**
 * Groups the downloads that run at the same time, from the first start until none is left. The user gets one progress
 * notification for all of them, and at the end at most one for success and one for failure.
 */
export class DownloadBatch {
  private readonly told = new Set<'ready' | 'failed'>();
  private lastProgress = { key: '', at: 0 };

  constructor(private readonly records: PackRecords) {}

  begin() {
    this.told.clear();
  }

  syncNotification() {
    const running = this.records.snapshot().filter(isUnfinished);
    if (running.length === 0) {
      this.lastProgress.key = '';
      void clearOfflineMapDownloadForegroundService();
      return;
    }
    const percentage = sum(running.map((pack) => pack.percentage)) / running.length;
    const sizeBytes = sum(running.map((pack) => pack.sizeBytes));
    const parts = running.map((pack) => `${pack.name}:${pack.percentage}`);
    const key = `${parts.join('|')}:${Math.round(sizeBytes / 1_048_576)}`;
    const at = Date.now();
    if (key === this.lastProgress.key && at - this.lastProgress.at < SAME_PROGRESS_INTERVAL_MS) return;
    this.lastProgress = { key, at };
    const labels = running.map((pack) => pack.label);
    void showOfflineMapDownloadProgress(labels, percentage, sizeBytes).catch(() => {});
  }

  /**
   * Call this when a download completes or fails. It notifies the user once no download is running. An area that failed
   * earlier still needs attention, so it counts too.
   */
  handleFinished(finished: OfflineMapPack) {
    const packs = this.records.snapshot();
    if (packs.some(isUnfinished)) return;
    void clearOfflineMapDownloadStage();
    const failed = finished.error ? finished : packs.find((pack) => pack.error !== null);
    const outcome = failed ? 'failed' : 'ready';
    if (this.told.has(outcome)) return;
    this.told.add(outcome);
    void finishOfflineMapDownload((failed ?? finished).label, Boolean(failed)).catch(() => {});
  }
}

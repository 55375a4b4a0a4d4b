import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { appendOfflineMapDebugLog } from './diagnostics';
import { DownloadBatch } from './downloadBatch';
import { normalizeErrorMessage } from './downloadErrors';
import {
  clearOfflineMapCompletionNotification,
  clearOfflineMapDownloadForegroundService,
} from './downloadNotices';
import { DownloadWatch } from './downloadWatch';
import {
  isValidArea,
  makeOfflineDownloadStartRequestKey,
  type OfflineMapPack,
  type OfflineMapStartRequest,
} from './mapPack';
import { hydratePacks } from './packHydration';
import { PackRecords } from './packRecords';
import { removeArea } from './packRemoval';
import { resumeDownload, startDownload } from './packStart';

/** Manages the offline map areas of the signed-in account. */
export class OfflineMapDownloadManager {
  private readonly records = new PackRecords(() => this.batch.syncNotification());
  private readonly batch = new DownloadBatch(this.records);
  private readonly watch = new DownloadWatch(this.records, this.batch);
  private readonly startInFlightRequestKeys = new Set<string>();
  private hydrationGeneration = 0;

  /** Calls the listener with all areas, sorted by label, now and after every change. */
  subscribe(listener: (packs: OfflineMapPack[]) => void): () => void {
    return this.records.subscribe(listener);
  }

  /**
   * Reads the areas from the phone's map store and resumes downloads that have stopped. Call it whenever the app comes
   * to the foreground.
   */
  async hydrate(): Promise<void> {
    const hydration = ++this.hydrationGeneration;
    const isLatest = () => hydration === this.hydrationGeneration;
    const owner = await currentAccountStorageOwner();
    if (!isLatest()) return;
    this.activateOwner(owner);
    if (!owner) return;
    try {
      await hydratePacks(this.parts(), owner, isLatest);
    } catch (error) {
      void appendOfflineMapDebugLog(`Could not hydrate offline packs: ${normalizeErrorMessage(error)}`);
    }
  }

  /** Resolves to false if the user removed the area or the account changed while the download was starting. */
  async start(request: OfflineMapStartRequest): Promise<boolean> {
    const owner = await currentAccountStorageOwner();
    if (!owner) throw new Error('Please sign in before downloading an offline map.');
    this.activateOwner(owner);
    if (!request.styleURL) throw new Error('Offline download style URL is missing.');
    if (!request.name) throw new Error('Offline download name is missing.');
    if (!isValidArea(request.bounds)) throw new Error('Offline download bounds are invalid.');
    const key = makeOfflineDownloadStartRequestKey(request);
    if (this.startInFlightRequestKeys.has(key))
      throw new Error('This offline download is already being started.');
    this.startInFlightRequestKeys.add(key);
    try {
      return await startDownload(this.parts(), request, owner);
    } finally {
      this.startInFlightRequestKeys.delete(key);
    }
  }

  /** Resumes a failed download. Resolves to false if the area has to be downloaded from the start. */
  resume(name: string): Promise<boolean> {
    return resumeDownload(this.parts(), name);
  }

  delete(name: string): Promise<void> {
    return removeArea(this.parts(), name);
  }

  hasAreas = () => this.records.snapshot().length > 0;

  /** Clears the list of areas. They stay in the phone's map store, where their downloads continue. */
  async resetForAccountChange(): Promise<void> {
    this.hydrationGeneration++;
    this.activateOwner(null);
    await clearOfflineMapCompletionNotification();
    await clearOfflineMapDownloadForegroundService();
  }

  private parts = () => ({ records: this.records, batch: this.batch, watch: this.watch });

  /** Only one account's areas are in memory at a time. */
  private activateOwner(ownerId: string | null) {
    if (ownerId === this.records.activeOwnerId) return;
    this.watch.forgetAll();
    this.batch.begin();
    this.records.switchTo(ownerId);
  }
}

export const offlineMapDownloads = new OfflineMapDownloadManager();

import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { appendOfflineMapDebugLog } from './diagnostics';
import { normalizeErrorMessage } from './downloadErrors';
import {
  clearOfflineMapCompletionNotification,
  clearOfflineMapDownloadForegroundService,
} from './downloadNotices';
import { DownloadState } from './downloadState';
import {
  isValidArea,
  makeOfflineDownloadStartRequestKey,
  type OfflineMapPack,
  type OfflineMapStartRequest,
} from './mapPack';
import { hydratePacks } from './packHydration';
import { removeArea } from './packRemoval';
import { startDownload } from './packStart';

/** Knows the map areas that the signed-in account keeps for use without signal. */
export class OfflineMapDownloadManager {
  private readonly state = new DownloadState();
  private readonly startingKeys = new Set<string>();
  private hydrations = 0;

  /** Calls the listener with all areas, by label, now and after every change. */
  subscribe(listener: (packs: OfflineMapPack[]) => void): () => void {
    return this.state.records.subscribe(listener);
  }

  /** Takes in what the store holds and resumes what stands still. Call it whenever the app comes to the front. */
  async hydrate(): Promise<void> {
    const hydration = ++this.hydrations;
    const isLatest = () => hydration === this.hydrations;
    const owner = await currentAccountStorageOwner();
    if (!isLatest()) return;
    this.state.activateOwner(owner);
    if (!owner) return;
    try {
      await hydratePacks(this.state, owner, isLatest);
    } catch (error) {
      void appendOfflineMapDebugLog(`Could not hydrate offline packs: ${normalizeErrorMessage(error)}`);
    }
  }

  /** False when the area was removed, or the account changed, while the download was starting. */
  async start(request: OfflineMapStartRequest): Promise<boolean> {
    const owner = await currentAccountStorageOwner();
    if (!owner) throw new Error('Please sign in before downloading an offline map.');
    this.state.activateOwner(owner);
    if (!request.styleURL) throw new Error('Offline download style URL is missing.');
    if (!request.name) throw new Error('Offline download name is missing.');
    if (!isValidArea(request.bounds)) throw new Error('Offline download bounds are invalid.');
    const key = makeOfflineDownloadStartRequestKey(request);
    if (this.startingKeys.has(key)) throw new Error('This offline download is already being started.');
    this.startingKeys.add(key);
    try {
      return await startDownload(this.state, request, owner);
    } finally {
      this.startingKeys.delete(key);
    }
  }

  delete(name: string): Promise<void> {
    return removeArea(this.state, name);
  }

  /** Forgets the account's areas; they stay in the store, where their downloads go on. */
  async resetForAccountChange(): Promise<void> {
    this.hydrations++;
    this.state.activateOwner(null);
    await clearOfflineMapCompletionNotification();
    await clearOfflineMapDownloadForegroundService();
  }
}

export const offlineMapDownloads = new OfflineMapDownloadManager();

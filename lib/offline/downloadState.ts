import { DownloadBatch } from './downloadBatch';
import { OfflineMapDownloadLifecycle } from './downloadLifecycle';
import { DownloadWatch } from './downloadWatch';
import { PackRecords } from './packRecords';

/** What starting, removing and reading areas have in common. */
export class DownloadState {
  readonly operations = new OfflineMapDownloadLifecycle();
  readonly records = new PackRecords(() => this.batch.syncNotification());
  readonly batch = new DownloadBatch(this.records);
  readonly watch = new DownloadWatch(this.records, this.operations, this.batch);

  /** Only one account's areas are held at a time. */
  activateOwner(ownerId: string | null) {
    if (ownerId === this.records.ownerId) return;
    this.watch.forgetAll();
    this.batch.begin();
    this.records.switchTo(ownerId);
  }
}

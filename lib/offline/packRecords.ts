import { createSignal } from '@/lib/signal';
import type { DownloadBatch } from './downloadBatch';
import type { DownloadWatch } from './downloadWatch';
import type { OfflineMapPack } from './mapPack';

/** What starting, removing and reading areas have in common. */
export interface Downloads {
  readonly records: PackRecords;
  readonly batch: DownloadBatch;
  readonly watch: DownloadWatch;
}

/** The areas of one account as they stand now, by name. */
export class PackRecords {
  activeOwnerId: string | null = null;
  private packs = new Map<string, OfflineMapPack>();
  private readonly removedNames = new Set<string>();
  /** The store is about to have these … */
  private readonly creatingNames = new Set<string>();
  /** … and the user wants these gone: an area can be both. */
  private readonly cancellationNames = new Set<string>();
  private readonly changed = createSignal<[packs: OfflineMapPack[]]>();

  constructor(private readonly onChange: () => void) {}

  get(name: string): OfflineMapPack | undefined {
    return this.packs.get(name);
  }

  /** Whether an area is held or has been removed: what the store says of it is then no news. */
  knows(name: string): boolean {
    return this.packs.has(name) || this.removedNames.has(name);
  }

  beginCreation(name: string) {
    this.creatingNames.add(name);
  }
  finishCreation(name: string) {
    this.creatingNames.delete(name);
  }
  isCreating(name: string) {
    return this.creatingNames.has(name);
  }
  requestCancellation(name: string) {
    this.cancellationNames.add(name);
  }
  isCancellationRequested(name: string) {
    return this.cancellationNames.has(name);
  }
  clearCancellation(name: string) {
    this.cancellationNames.delete(name);
  }

  snapshot(): OfflineMapPack[] {
    return [...this.packs.values()].sort((a, b) => a.label.localeCompare(b.label));
  }

  /** Calls the listener now and after every change. */
  subscribe(listener: (packs: OfflineMapPack[]) => void): () => void {
    const end = this.changed.subscribe(listener);
    listener(this.snapshot());
    return end;
  }

  upsert(pack: OfflineMapPack) {
    this.removedNames.delete(pack.name);
    this.packs.set(pack.name, pack);
    this.emit();
  }

  remove(name: string) {
    this.removedNames.add(name);
    if (this.packs.delete(name)) this.emit();
  }

  switchTo(ownerId: string | null) {
    this.activeOwnerId = ownerId;
    this.packs.clear();
    this.removedNames.clear();
    this.emit();
  }

  /** The areas held before the store is read; `merge` wants them back. */
  held(): ReadonlyMap<string, OfflineMapPack> {
    return new Map(this.packs);
  }

  /**
   * Takes in what was read from the store. Reading takes a while: whatever was started, removed or reported since
   * `before` is newer than what was read, and stays.
   */
  merge(read: OfflineMapPack[], storedNames: ReadonlySet<string>, before: ReturnType<PackRecords['held']>) {
    for (const name of this.packs.keys()) {
      const wasStored = Boolean(before.get(name)?.id);
      if (wasStored && !storedNames.has(name)) this.packs.delete(name);
    }
    for (const pack of read) {
      const held = this.packs.get(pack.name);
      const isNews = held ? held === before.get(pack.name) : !this.removedNames.has(pack.name);
      if (isNews) this.packs.set(pack.name, pack);
    }
    this.emit();
  }

  private emit() {
    this.changed.emit(this.snapshot());
    this.onChange();
  }
}

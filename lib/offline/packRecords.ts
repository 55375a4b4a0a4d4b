import { createSignal } from '@/lib/signal';
import type { DownloadBatch } from './downloadBatch';
import type { DownloadWatch } from './downloadWatch';
import type { OfflineMapPack } from './mapPack';

/** The objects that are shared by the code that starts, removes and reads areas. */
export interface Downloads {
  readonly records: PackRecords;
  readonly batch: DownloadBatch;
  readonly watch: DownloadWatch;
}

/** The current state of one account's areas. */
export class PackRecords {
  activeOwnerId: string | null = null;
  private packs = new Map<string, OfflineMapPack>();
  private readonly removedNames = new Set<string>();
  /** Areas that the phone's map store is creating. */
  private readonly creatingNames = new Set<string>();
  /** Areas that the user is removing. An area can be in both sets: the user may remove it while it's being created. */
  private readonly cancellationNames = new Set<string>();
  private readonly changed = createSignal<[packs: OfflineMapPack[]]>();

  constructor(private readonly onChange: () => void) {}

  get(name: string): OfflineMapPack | undefined {
    return this.packs.get(name);
  }

  /** Whether the area is in the list or was removed from it. */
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

  /** A copy of the current areas. Take it before reading the store, and pass it to `merge` afterwards. */
  held(): ReadonlyMap<string, OfflineMapPack> {
    return new Map(this.packs);
  }

  /**
   * Adds what was read from the phone's map store. Reading takes a while, so areas that were started, removed or
   * updated since `before` keep their newer state.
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

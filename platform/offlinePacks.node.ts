import type {
  OfflinePackHandlers,
  OfflinePackRequest,
  OfflinePackStatus,
  OfflinePackStore,
  StoredOfflinePack,
} from './offlinePacks.types';

interface Entry {
  pack: StoredOfflinePack;
  request: OfflinePackRequest;
  status: OfflinePackStatus;
  handlers?: OfflinePackHandlers;
}

type Operation = 'list' | 'status' | 'resume' | 'create' | 'observe' | 'delete';

const entries = new Map<string, Entry>();
let lastId = 0;

function entryOf(id: string) {
  const entry = entries.get(id);
  if (!entry) throw new Error(`OfflinePack ${id} not found`);
  return entry;
}

function report(id: string, change: Partial<OfflinePackStatus>) {
  const entry = entryOf(id);
  entry.status = { ...entry.status, ...change };
  entry.handlers?.onProgress(entry.pack, entry.status);
}

/** The phone's saved map areas in a test. The test can change them, and play their downloads. */
export const fakePackStore = {
  entries,
  /**
   * Functions that run before an operation. Each gets the id of the pack, except for `list` and `create`. If
   * the function rejects, the operation fails. While its promise is pending, the operation waits.
   */
  before: {} as Partial<Record<Operation, (id?: string) => unknown>>,
  throttleMs: 0,
  tileLimit: 0,
  /** Adds a pack, as if an earlier run of the app had saved it. */
  add(request: OfflinePackRequest, status: Partial<OfflinePackStatus> = {}) {
    const id = `pack-${++lastId}`;
    const pack: StoredOfflinePack = {
      id,
      // The real store keeps the metadata as JSON.
      metadata: JSON.parse(JSON.stringify(request.metadata)),
      bounds: request.bounds,
      async status() {
        await fakePackStore.before.status?.(id);
        return entryOf(id).status;
      },
      async resume() {
        await fakePackStore.before.resume?.(id);
        const entry = entryOf(id);
        if (entry.status.state === 'inactive') entry.status = { ...entry.status, state: 'active' };
      },
    };
    entries.set(id, {
      pack,
      request,
      status: { state: 'inactive', percentage: 0, completedResourceSize: 0, ...status },
    });
    return pack;
  },
  progress: (id: string, percentage: number, completedResourceSize = 0) =>
    report(id, { state: 'active', percentage, completedResourceSize }),
  complete: (id: string, completedResourceSize = 0) =>
    report(id, { state: 'complete', percentage: 100, completedResourceSize }),
  /** Reports an error. The download stays active, because the phone's store keeps trying. */
  fail(id: string, message: string) {
    const entry = entryOf(id);
    entry.handlers?.onError(entry.pack, { message });
  },
  /** Plays a restart of the app: downloads are paused, and nobody listens to them. */
  restart() {
    for (const entry of entries.values()) {
      entry.handlers = undefined;
      if (entry.status.state === 'active') entry.status = { ...entry.status, state: 'inactive' };
    }
  },
  reset() {
    entries.clear();
    fakePackStore.before = {};
  },
};

export const offlinePacks = {
  async list() {
    await fakePackStore.before.list?.();
    return [...entries.values()].map((entry) => entry.pack);
  },
  setProgressThrottle(milliseconds) {
    fakePackStore.throttleMs = milliseconds;
  },
  async setAmbientCacheSize() {},
  setTileLimit(tiles) {
    fakePackStore.tileLimit = tiles;
  },
  async create(request, handlers) {
    await fakePackStore.before.create?.();
    const pack = fakePackStore.add(request, { state: 'active' });
    entryOf(pack.id).handlers = handlers;
    return pack;
  },
  async observe(id, handlers) {
    await fakePackStore.before.observe?.(id);
    entryOf(id).handlers = handlers;
  },
  async delete(id) {
    await fakePackStore.before.delete?.(id);
    entryOf(id);
    entries.delete(id);
  },
} satisfies OfflinePackStore;

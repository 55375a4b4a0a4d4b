import { packResources } from './offlinePacks.resources';
import type {
  OfflinePackHandlers,
  OfflinePackRequest,
  OfflinePackStatus,
  OfflinePackStore,
  StoredOfflinePack,
} from './offlinePacks.types';

/** Each pack has its own cache in the browser. The cache contains the files of the pack, and this record. */
interface PackRecord extends OfflinePackRequest {
  id: string;
  /** Number of files saved so far. Their order is fixed. */
  done: number;
  /** 0 until the style has been read. */
  total: number;
  bytes: number;
}

interface Pack {
  record: PackRecord;
  handlers?: OfflinePackHandlers;
  /** Only set during a download. */
  stop?: AbortController;
  reportedAt: number;
}

const CACHE_PREFIX = 'scarrowden-map-area-';
const RECORD_KEY = '/map-area-record';
/** Number of parallel downloads. After an interruption, at most this many files are downloaded again. */
const BATCH = 24;

let throttleMs = 500;
let tileLimit = Number.POSITIVE_INFINITY;

const openCache = (id: string) => caches.open(CACHE_PREFIX + id);
const saveRecord = (cache: Cache, record: PackRecord) =>
  cache.put(RECORD_KEY, new Response(JSON.stringify(record)));

async function readPacks() {
  const packs = new Map<string, Pack>();
  // Browsers have no cache storage for pages that were loaded over plain HTTP.
  if (!('caches' in globalThis)) return packs;
  for (const name of await caches.keys()) {
    if (!name.startsWith(CACHE_PREFIX)) continue;
    const kept = await (await caches.open(name)).match(RECORD_KEY);
    if (!kept) continue;
    // If one record is damaged, the other areas must still work.
    const record: PackRecord | null = await kept.json().catch(() => null);
    if (record?.id) packs.set(record.id, { record, reportedAt: 0 });
  }
  return packs;
}

let reading: ReturnType<typeof readPacks> | undefined;
function storedPacks() {
  reading ??= readPacks();
  return reading;
}

async function packOf(id: string) {
  const pack = (await storedPacks()).get(id);
  if (!pack) throw new Error(`Map area ${id} is not stored`);
  return pack;
}

function statusOf({ record: { done, total, bytes }, stop }: Pack): OfflinePackStatus {
  const isComplete = total > 0 && done === total;
  return {
    state: isComplete ? 'complete' : stop ? 'active' : 'inactive',
    percentage: total > 0 ? (100 * done) / total : 0,
    completedResourceSize: bytes,
  };
}

const storedPack = ({ record: { id, metadata, bounds } }: Pack): StoredOfflinePack => ({
  id,
  metadata,
  bounds,
  status: async () => statusOf(await packOf(id)),
  async resume() {
    const pack = await packOf(id);
    if (statusOf(pack).state === 'inactive') void download(pack);
  },
});

function reportProgress(pack: Pack) {
  const status = statusOf(pack);
  if (status.state !== 'complete' && Date.now() - pack.reportedAt < throttleMs) return;
  pack.reportedAt = Date.now();
  pack.handlers?.onProgress(storedPack(pack), status);
}

async function fetchFile(address: string, signal: AbortSignal) {
  try {
    const reply = await fetch(address, { signal });
    return { status: reply.status, isOk: reply.ok, body: await reply.blob() };
  } catch (cause) {
    signal.throwIfAborted();
    throw new Error('Network request failed', { cause });
  }
}

async function cacheFile(cache: Cache, address: string, isTile: boolean, signal: AbortSignal) {
  const kept = await cache.match(address);
  if (kept) return kept.blob();
  const { status, isOk, body } = await fetchFile(address, signal);
  // If a source has nothing to draw somewhere, it has no tile there. The map accepts an empty one instead.
  const isEmptyTile = isTile && status === 404;
  if (!isOk && !isEmptyTile) throw new Error(`HTTP ${status}`);
  const content = isEmptyTile ? new Blob() : body;
  await cache.put(address, new Response(content));
  return content;
}

async function cacheAllFiles(record: PackRecord, signal: AbortSignal, onStep: () => void) {
  const cache = await openCache(record.id);
  const resources = await packResources(record, async (address) =>
    JSON.parse(await (await cacheFile(cache, address, false, signal)).text()),
  );
  if (resources.tiles > tileLimit) throw new Error(`The area has more than ${tileLimit} map tiles`);
  record.total = resources.total;
  while (record.done < record.total) {
    const files = await Promise.all(
      resources
        .slice(record.done, BATCH)
        .map(({ address, isTile }) => cacheFile(cache, address, isTile, signal)),
    );
    signal.throwIfAborted();
    record.done += files.length;
    record.bytes += files.reduce((sum, file) => sum + file.size, 0);
    await saveRecord(cache, record);
    onStep();
  }
}

async function download(pack: Pack) {
  const stop = new AbortController();
  pack.stop = stop;
  try {
    await cacheAllFiles(pack.record, stop.signal, () => reportProgress(pack));
    pack.stop = undefined;
  } catch (error) {
    pack.stop = undefined;
    if (stop.signal.aborted) return;
    pack.handlers?.onError(storedPack(pack), {
      message: error instanceof Error ? error.message : String(error),
    });
  }
}

/**
 * Returns a file of a saved area. The map looks here before it uses the network. On a hill, the phone may
 * show signal that lets nothing through, and a map that waits for it stays blank.
 */
export async function storedFile(address: string): Promise<Response | undefined> {
  return (await storedPacks()).size > 0 ? caches.match(address) : undefined;
}

export const offlinePacks = {
  list: async () => [...(await storedPacks()).values()].map(storedPack),
  setProgressThrottle(milliseconds) {
    throttleMs = milliseconds;
  },
  setTileLimit(tiles) {
    tileLimit = tiles;
  },
  // The browser limits its cache by itself.
  async setAmbientCacheSize() {},
  async create(request, handlers) {
    const packs = await storedPacks();
    const record: PackRecord = { ...request, id: crypto.randomUUID(), done: 0, total: 0, bytes: 0 };
    await saveRecord(await openCache(record.id), record);
    // Without this request, a browser that runs low on storage deletes everything that the site has saved.
    void navigator.storage.persist().catch(() => {});
    const pack: Pack = { record, handlers, reportedAt: 0 };
    packs.set(record.id, pack);
    void download(pack);
    return storedPack(pack);
  },
  async observe(id, handlers) {
    (await packOf(id)).handlers = handlers;
  },
  async delete(id) {
    const pack = await packOf(id);
    pack.stop?.abort();
    await caches.delete(CACHE_PREFIX + id);
    (await storedPacks()).delete(id);
  },
} satisfies OfflinePackStore;

import { createStore } from 'zustand/vanilla';
import { apiRequest } from '@/lib/api/client';
import { asObject, boundedObjectArray, readNumber } from '@/lib/api/read';
import { type FellClassificationToken, normalizeClassificationInput } from '@/lib/hills/classifications';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { readFellCatalogue } from './catalogue';
import type { MapFellFeatureCollection } from './features';
import {
  readOfflineMapCache,
  readOfflineMapConfigCache,
  writeOfflineMapCache,
  writeOfflineMapConfigCache,
} from './mapCache';
import { type MapConfig, normaliseMapConfig } from './mapConfig';

/** What every map in the app needs besides its tiles. `config` and `fells` are null until they are known. */
export interface MapData {
  config: MapConfig | null;
  fells: MapFellFeatureCollection | null;
  /** How many hills each list has according to the service, by the list's token. */
  classificationTotals: ReadonlyMap<FellClassificationToken, number>;
  /** True once the service has sent both the configuration and the hills since the app started. */
  isFresh: boolean;
}

const NOTHING: MapData = { config: null, fells: null, classificationTotals: new Map(), isFresh: false };

/**
 * The saved hills are only replaced if they are older than this: converting 20,000 hills to text blocks the screen, and
 * they hardly change.
 */
const REWRITE_AFTER_MS = 6 * 60 * 60 * 1000;
const MAX_LISTS = 2000;

export const mapData = createStore<MapData>(() => NOTHING);

/** Aborted when the account changes, which cancels its requests. */
let account = new AbortController();
let keptConfig: Promise<void> | null = null;
let kept: Promise<void> | null = null;
let keptAt = 0;
let asking: Promise<boolean> | null = null;

onAccountChange(() => {
  account.abort();
  account = new AbortController();
  keptConfig = kept = asking = null;
  keptAt = 0;
  mapData.setState(NOTHING, true);
});

/** Shows the phone's saved copy, except where the service has already sent something newer. */
function showKept(data: Pick<MapData, 'config' | 'fells'>, signal: AbortSignal) {
  const { config, fells } = mapData.getState();
  if (!signal.aborted) mapData.setState({ config: config ?? data.config, fells: fells ?? data.fells });
}

/** Reads the saved configuration, which is small and enough to draw a map at once. */
export function readCachedMapConfig(): Promise<void> {
  const { signal } = account;
  keptConfig ??= readOfflineMapConfigCache().then((cache) =>
    showKept({ config: cache?.config ?? null, fells: null }, signal),
  );
  return keptConfig;
}

/** Reads the saved configuration and the saved hills. */
export function readCachedMapData(): Promise<void> {
  const { signal } = account;
  kept ??= readCachedMapConfig()
    .then(readOfflineMapCache)
    .then((cache) => {
      if (!cache || signal.aborted) return;
      keptAt = cache.savedAt;
      showKept(cache, signal);
    });
  return kept;
}

function readClassificationTotals(value: unknown): MapData['classificationTotals'] {
  const totals = new Map<FellClassificationToken, number>();
  for (const { slug, totalFells, count } of boundedObjectArray(asObject(value).classifications, MAX_LISTS)) {
    const token = normalizeClassificationInput(slug);
    const total = Math.trunc(readNumber(totalFells ?? count) ?? 0);
    if (token && total > 0) totals.set(token, total);
  }
  return totals;
}

interface AskOptions {
  /** Whether a 401 signs the user out. The recorder passes false, because its user is out on a walk. */
  endsSession?: boolean;
}

async function ask(signal: AbortSignal, { endsSession = true }: AskOptions): Promise<boolean> {
  await readCachedMapData();
  const token = await readSessionToken();
  if (!token || signal.aborted) return false;
  const options = {
    token,
    signal,
    timeoutMs: mapData.getState().fells ? 20_000 : 30_000,
    throwOnHttpError: false,
    redirectOnUnauthorized: endsSession,
  };
  /** Publishes each reply as soon as it arrives. An empty or invalid reply doesn't replace the data that is there. */
  async function take<Value extends Partial<MapData>>(
    path: string,
    read: (body: unknown) => Value | null | Promise<Value | null>,
  ): Promise<Value | null> {
    try {
      const reply = await apiRequest(path, options);
      const value = reply.ok ? await read(await reply.json()) : null;
      if (!value || signal.aborted) return null;
      mapData.setState(value);
      return value;
    } catch {
      return null;
    }
  }
  const [answer, hills] = await Promise.all([
    take('/map-config', (body) => {
      const config = normaliseMapConfig(body);
      // Keep the known token if the reply has none. The map needs it to search for places and to name them.
      config.mapboxToken ??= mapData.getState().config?.mapboxToken ?? null;
      return config.styles.length > 0 || config.vectorStyleUrl ? { config } : null;
    }),
    take('/map-fells', async (body) => {
      const fells = await readFellCatalogue(body);
      return fells.features.length > 0 ? { fells } : null;
    }),
    take('/classifications', (body) => ({ classificationTotals: readClassificationTotals(body) })),
  ]);
  if (signal.aborted || !answer) return false;
  if (!hills) {
    void writeOfflineMapConfigCache(answer.config);
    return false;
  }
  mapData.setState({ isFresh: true });
  if (Date.now() - keptAt > REWRITE_AFTER_MS) {
    keptAt = Date.now();
    void writeOfflineMapCache(answer.config, hills.fells);
  } else void writeOfflineMapConfigCache(answer.config);
  return true;
}

/**
 * Requests the map data, after showing the phone's saved copy. Calls during a running request share its result.
 * Resolves to true if both the configuration and the hills have arrived, and never rejects.
 */
export function refreshMapData(options: AskOptions = {}): Promise<boolean> {
  if (asking) return asking;
  const run = ask(account.signal, options).finally(() => {
    if (asking === run) asking = null;
  });
  asking = run;
  return run;
}

/**
 * Requests the map data, unless the service has already sent it since the app started. Call it again whenever a request
 * may succeed.
 */
export const ensureMapData = async (options?: AskOptions): Promise<boolean> =>
  mapData.getState().isFresh || refreshMapData(options);

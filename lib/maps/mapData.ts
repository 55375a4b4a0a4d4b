import { createStore } from 'zustand/vanilla';
import { apiRequest } from '@/lib/api/client';
import { asObject, boundedObjectArray, readNumber } from '@/lib/api/read';
import { type FellClassificationToken, normalizeClassificationInput } from '@/lib/hills/classifications';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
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

/** What every map of the app needs besides its tiles, as far as it is known. */
export interface MapData {
  config: MapConfig | null;
  fells: MapFellFeatureCollection | null;
  /** How many hills a list has by the service's own count, by the list's token. */
  classificationTotals: ReadonlyMap<FellClassificationToken, number>;
  /** The service has given both the configuration and the hills while the app runs. */
  isFresh: boolean;
}

const NOTHING: MapData = { config: null, fells: null, classificationTotals: new Map(), isFresh: false };

/** Packing 20,000 hills holds the screen up, and the hills hardly change. */
const REWRITE_AFTER_MS = 6 * 60 * 60 * 1000;
const MAX_LISTS = 2000;

export const mapData = createStore<MapData>(() => NOTHING);

/** Ends with the account whose data it is. */
let account = new AbortController();
let keptConfig: Promise<void> | null = null;
let kept: Promise<void> | null = null;
let keptAt = 0;
let asking: Promise<boolean> | null = null;

whenAccountChanges(() => {
  account.abort();
  account = new AbortController();
  keptConfig = kept = asking = null;
  keptAt = 0;
  mapData.setState(NOTHING, true);
});

/** What the service has sent meanwhile is newer than what the phone kept. */
function showKept(data: Partial<Pick<MapData, 'config' | 'fells'>>, signal: AbortSignal) {
  const { config, fells } = mapData.getState();
  if (!signal.aborted) mapData.setState({ config: config ?? data.config, fells: fells ?? data.fells });
}

/** The small part of the phone's copy: enough to draw a map at once. */
export function readKeptMapConfig(): Promise<void> {
  const { signal } = account;
  keptConfig ??= readOfflineMapConfigCache().then((cache) =>
    showKept({ config: cache?.config ?? null }, signal),
  );
  return keptConfig;
}

/** The phone's whole copy. */
export function readKeptMapData(): Promise<void> {
  const { signal } = account;
  kept ??= readKeptMapConfig()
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
  /** Whether a refusal signs the user out. A recorder's question never does: the walker is on the hill. */
  endsSession?: boolean;
}

async function ask(signal: AbortSignal, { endsSession = true }: AskOptions): Promise<boolean> {
  await readKeptMapData();
  const token = await readSessionToken();
  if (!token || signal.aborted) return false;
  const options = {
    token,
    signal,
    timeoutMs: mapData.getState().fells ? 20_000 : 30_000,
    throwOnHttpError: false,
    redirectOnUnauthorized: endsSession,
  };
  /** Each answer is shown as it comes; one that says nothing never replaces a better copy. */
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
      // Without its token the map finds no places, and names none.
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
 * Asks the service anew, after the phone's own copy is on show. One run serves all who ask meanwhile; it says whether
 * both the configuration and the hills came, and never rejects.
 */
export function askForMapData(options: AskOptions = {}): Promise<boolean> {
  if (asking) return asking;
  const run = ask(account.signal, options).finally(() => {
    if (asking === run) asking = null;
  });
  asking = run;
  return run;
}

/** Asks only while the service hasn't answered since the app started: call it again whenever that may have changed. */
export const ensureMapData = async (options?: AskOptions): Promise<boolean> =>
  mapData.getState().isFresh || askForMapData(options);

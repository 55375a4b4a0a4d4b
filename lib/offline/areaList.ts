import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { dialog } from '@/platform/dialog';
import { appendOfflineMapDebugLog } from './diagnostics';
import { offlineMapUserError } from './downloadErrors';
import type { OfflineMapPack } from './mapPack';
import { listOfflineHillPacks, type OfflineHillPackSummary, subscribeOfflineHillPacks } from './offlineHills';
import { offlineMapDownloads } from './offlineMapDownloads';

interface SavedAreas {
  packs: OfflineMapPack[];
  hillPacks: OfflineHillPackSummary[];
  /** The latest error, as a message for the user. */
  error: string | null;
  /** Labels of the areas whose download is being started. */
  starting: readonly string[];
  /** Whether photos are downloaded with the hill pages. */
  includePhotos: boolean;
}

const NOTHING = { packs: [], hillPacks: [], error: null, starting: [] };

export const savedAreas = createStore<SavedAreas>(() => ({ ...NOTHING, includePhotos: false }));

onAccountChange(() => savedAreas.setState(NOTHING));

/**
 * Reports an error that follows from something the user just pressed. It's also shown in a dialog, because the panel
 * may be closed or its error line scrolled out of sight.
 */
export function reportAreaError(message: string) {
  void appendOfflineMapDebugLog(message);
  savedAreas.setState({ error: message });
  void dialog.tell('Offline maps', message);
}

const STOPPED = 'Offline map download stopped. ';

/**
 * The latest error of each pack, by name. Each error is shown only once, so that later updates of the same pack don't
 * replace a newer message.
 */
const reportedErrors = new Map<string, string | null>();

function onPacksChange(packs: OfflineMapPack[]) {
  savedAreas.setState({ packs });
  for (const { name, label, error } of packs) {
    if (reportedErrors.get(name) === error) continue;
    reportedErrors.set(name, error);
    if (error === null) continue;
    void appendOfflineMapDebugLog(`Could not download this area: ${label} — ${error}`);
    savedAreas.setState({ error: STOPPED + offlineMapUserError(error) });
  }
  const isSettled = packs.every(({ error }) => error === null);
  if (isSettled && savedAreas.getState().error?.startsWith(STOPPED)) savedAreas.setState({ error: null });
}

let reading = 0;

async function onHillPacksChange() {
  reading += 1;
  const run = reading;
  const hillPacks = await listOfflineHillPacks().catch(() => []);
  if (run === reading) savedAreas.setState({ hillPacks });
}

/** Keeps the account's areas up to date until the returned function is called. */
export function watchSavedAreas(): () => void {
  const subscriptions = [
    offlineMapDownloads.subscribe(onPacksChange),
    subscribeOfflineHillPacks(() => void onHillPacksChange()),
  ];
  void offlineMapDownloads.hydrate();
  void onHillPacksChange();
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe();
  };
}

/** The account's map areas, including unfinished downloads. They stay up to date while the component is mounted. */
export function useSavedAreas(): readonly OfflineMapPack[] {
  useEffect(watchSavedAreas, []);
  return useStore(savedAreas, ({ packs }) => packs);
}

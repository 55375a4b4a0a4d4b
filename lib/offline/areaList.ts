import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { dialog } from '@/platform/dialog';
import { appendOfflineMapDebugLog } from './diagnostics';
import { offlineMapUserError } from './downloadErrors';
import type { OfflineMapPack } from './mapPack';
import { listOfflineHillPacks, type OfflineHillPackSummary, subscribeOfflineHillPacks } from './offlineHills';
import { offlineMapDownloads } from './offlineMapDownloads';

interface SavedAreas {
  packs: OfflineMapPack[];
  hillPacks: OfflineHillPackSummary[];
  /** What went wrong last, for the walker to read. */
  error: string | null;
  /** Labels of the areas whose download is being started. */
  starting: readonly string[];
  /** Whether hill pages bring their photos. */
  includePhotos: boolean;
}

const NOTHING = { packs: [], hillPacks: [], error: null, starting: [] };

export const savedAreas = createStore<SavedAreas>(() => ({ ...NOTHING, includePhotos: false }));

whenAccountChanges(() => savedAreas.setState(NOTHING));

/** What the walker's own press has led to. In a dialog as well: the panel may be closed, or its line out of sight. */
export function tellAreaTrouble(message: string) {
  void appendOfflineMapDebugLog(message);
  savedAreas.setState({ error: message });
  void dialog.tell('Offline maps', message);
}

const STOPPED = 'Offline map download stopped. ';

/** An error is told once: later news of the same pack mustn't wipe what was said since. */
const told = new Map<string, string | null>();

function hearOfPacks(packs: OfflineMapPack[]) {
  savedAreas.setState({ packs });
  for (const { name, label, error } of packs) {
    if (told.get(name) === error) continue;
    told.set(name, error);
    if (error === null) continue;
    void appendOfflineMapDebugLog(`Could not download this area: ${label} — ${error}`);
    savedAreas.setState({ error: STOPPED + offlineMapUserError(error) });
  }
  const isSettled = packs.every(({ error }) => error === null);
  if (isSettled && savedAreas.getState().error?.startsWith(STOPPED)) savedAreas.setState({ error: null });
}

let reading = 0;

async function hearOfHillPages() {
  reading += 1;
  const run = reading;
  const hillPacks = await listOfflineHillPacks().catch(() => []);
  if (run === reading) savedAreas.setState({ hillPacks });
}

/** Keeps the account's areas current, until the operation is called that this returns. */
export function followSavedAreas(): () => void {
  const subscriptions = [
    offlineMapDownloads.subscribe(hearOfPacks),
    subscribeOfflineHillPacks(() => void hearOfHillPages()),
  ];
  void offlineMapDownloads.hydrate();
  void hearOfHillPages();
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe();
  };
}

/** The account's map areas, those still on their way included, kept current while they are shown. */
export function useSavedAreas(): readonly OfflineMapPack[] {
  useEffect(followSavedAreas, []);
  return useStore(savedAreas, ({ packs }) => packs);
}

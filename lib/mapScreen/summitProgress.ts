import { createStore } from 'zustand/vanilla';
import { jsonBody } from '@/lib/api/client';
import { onConnectionRestored } from '@/lib/api/connection';
import { asObject } from '@/lib/api/read';
import { summitChanges, summitLogged } from '@/lib/changes/summitLogged';
import { type FellClassificationToken, normalizeClassificationInput } from '@/lib/hills/classifications';
import { buildSummitedFellKeys } from '@/lib/hills/summitKeys';
import type { SummitMode } from '@/lib/hills/summitMode';
import { fellMatchesClassification } from '@/lib/maps/catalogue';
import { mapData } from '@/lib/maps/mapData';
import { requestAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { fitToCoordinates } from './mapCamera';

interface SummitProgress {
  /** The hill list whose progress is shown. */
  classificationKey: FellClassificationToken;
  mode: SummitMode;
  loading: boolean;
  error: string | null;
}

interface MapHillFilter {
  /** The hill lists that are hidden on the map. */
  hiddenLists: ReadonlySet<FellClassificationToken>;
  /** The hills that the user has climbed. Null until they are loaded. */
  summitedFellKeys: ReadonlySet<string> | null;
  progress: SummitProgress | null;
}

const NOTHING: MapHillFilter = { hiddenLists: new Set(), summitedFellKeys: null, progress: null };

export const mapHillFilter = createStore<MapHillFilter>(() => NOTHING);

let loading: Promise<ReadonlySet<string>> | null = null;

function forgetSummits() {
  loading = null;
  mapHillFilter.setState({ summitedFellKeys: null });
  if (mapHillFilter.getState().progress) void loadProgress();
}

onAccountChange(() => {
  loading = null;
  mapHillFilter.setState({ summitedFellKeys: null, progress: null });
});
for (const change of summitChanges) change.subscribe(forgetSummits);

async function fetchSummitedFellKeys(): Promise<ReadonlySet<string>> {
  // Errors appear on the map itself. A 401 must not sign the user out, because a walk may be being recorded.
  const options = { redirectOnUnauthorized: false, throwOnHttpError: false };
  const bag = await requestAsUser('/fells/bag', options);
  if (bag.ok) return buildSummitedFellKeys(asObject(await bag.json()).baggedSlugs);
  if (bag.status !== 404 && bag.status !== 405) throw new Error(`summit log ${bag.status}`);
  const older = await requestAsUser('/account/hills/summited', options);
  if (!older.ok) throw new Error(`legacy summit log ${older.status}`);
  return buildSummitedFellKeys(asObject(await older.json()).fells);
}

/** Loads the hills that the user has climbed. The panel and the map share one request. */
export async function loadSummits(): Promise<void> {
  if (mapHillFilter.getState().summitedFellKeys) return;
  loading ??= fetchSummitedFellKeys();
  const run = loading;
  try {
    const summitedFellKeys = await run;
    if (loading === run) mapHillFilter.setState({ summitedFellKeys });
  } finally {
    if (loading === run) loading = null;
  }
}

const change = (fields: Partial<SummitProgress>) =>
  mapHillFilter.setState(({ progress }) => ({ progress: progress && { ...progress, ...fields } }));

async function loadProgress() {
  const { progress } = mapHillFilter.getState();
  const finish = (error: string | null) => {
    const shown = mapHillFilter.getState().progress;
    if (shown?.classificationKey === progress?.classificationKey) change({ loading: false, error });
  };
  change({ loading: true, error: null });
  if (!(await readSessionToken())) return finish('Sign in to load your summits.');
  await loadSummits().then(
    () => finish(null),
    () => finish('Could not load your summits. Try again shortly.'),
  );
}

onConnectionRestored(() => {
  if (mapHillFilter.getState().progress?.error) void loadProgress();
});

/** Shows only the hills of one list, and which of them the user has climbed. */
export function startSummitProgress(list: string) {
  const classificationKey = normalizeClassificationInput(list);
  mapHillFilter.setState({ progress: { classificationKey, mode: 'all', loading: true, error: null } });
  const hills = mapData.getState().fells?.features ?? [];
  fitToCoordinates(
    hills
      .filter((hill) => fellMatchesClassification(hill, classificationKey))
      .map(({ geometry }) => geometry.coordinates),
    { top: 56, right: 32, bottom: 104, left: 32 },
    { closest: 13 },
  );
  void loadProgress();
}

export const exitSummitProgress = () => mapHillFilter.setState({ progress: null });

export const setProgressMode = (mode: SummitMode) => change({ mode });

export const showHillLists = (shown: readonly string[], all: readonly string[]) =>
  mapHillFilter.setState({ hiddenLists: new Set(all.filter((list) => !shown.includes(list))) });

export function toggleHillList(list: string) {
  const hiddenLists = new Set(mapHillFilter.getState().hiddenLists);
  if (!hiddenLists.delete(list)) hiddenLists.add(list);
  mapHillFilter.setState({ hiddenLists });
}

/** Adds a hill to the user's summit log. Rejects if that fails. */
export async function markSummit(slug: string) {
  await requestAsUser('/fells/bag', jsonBody({ slug }));
  const { summitedFellKeys } = mapHillFilter.getState();
  const marked = summitedFellKeys && new Set(summitedFellKeys).add(`slug:${slug.toLowerCase()}`);
  // This event makes every screen discard its loaded summits, this one too. Restore them here, because they are up to
  // date.
  summitLogged.emit();
  if (marked) mapHillFilter.setState({ summitedFellKeys: marked });
}

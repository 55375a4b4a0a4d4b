import type { NationalPark } from '@/lib/maps/nationalParks';

interface Situation {
  routeErrorMessage: string | null;
  isOnline: boolean;
  /** The service couldn't be reached, so the map shows saved data or none. */
  staleMapData: boolean;
  hasMapData: boolean;
  straightLineFallbackActive: boolean;
  planningActive: boolean;
  /** How much of the visible map a saved area covers. */
  offlineCoverage: 'all' | 'part' | 'none';
  draftReadyNotice: boolean;
  isRegionShown: boolean;
  park: NationalPark | null;
}

export type MapBanner =
  | { kind: 'draftError'; text: string }
  | { kind: 'limited'; text: string; isRoute: boolean }
  | { kind: 'draftReady' }
  | { kind: 'park'; park: NationalPark };

const STRAIGHT = 'Offline route — straight lines do not follow paths';

const OFFLINE_HERE = {
  all: 'Offline · downloaded map · routes use straight lines',
  part: 'Offline · partial saved map · straight-line routes',
  none: 'Offline · no saved map here · straight-line routes',
};

/** Chooses the banner at the top of the map. Only the most important one is shown. */
export function chooseMapBanner(now: Situation): MapBanner | null {
  if (now.routeErrorMessage) return { kind: 'draftError', text: now.routeErrorMessage };
  if (now.straightLineFallbackActive || (!now.isOnline && now.planningActive)) {
    return { kind: 'limited', text: STRAIGHT, isRoute: true };
  }
  if (!now.isOnline) return { kind: 'limited', text: OFFLINE_HERE[now.offlineCoverage], isRoute: false };
  if (now.staleMapData) {
    const text = now.hasMapData ? 'Saved map · live map data unavailable' : 'Live map data unavailable';
    return { kind: 'limited', text, isRoute: false };
  }
  if (now.draftReadyNotice && !now.isRegionShown) return { kind: 'draftReady' };
  return now.park && !now.draftReadyNotice ? { kind: 'park', park: now.park } : null;
}

import { expect, it } from 'vitest';
import { NATIONAL_PARKS } from '@/lib/maps/nationalParks';
import { chooseMapBanner } from './mapBanner';

const QUIET = {
  routeErrorMessage: null,
  isOnline: true,
  staleMapData: false,
  hasMapData: true,
  straightLineFallbackActive: false,
  planningActive: false,
  offlineCoverage: 'none',
  draftReadyNotice: false,
  isRegionShown: false,
  park: NATIONAL_PARKS[2]!,
} as const;

it.each<[Partial<Parameters<typeof chooseMapBanner>[0]>, unknown]>([
  [{}, { kind: 'park', park: { label: 'Lake District' } }],
  [{ park: null }, null],
  [{ draftReadyNotice: true }, { kind: 'draftReady' }],
  [{ draftReadyNotice: true, isRegionShown: true }, null],
  [{ staleMapData: true }, { text: 'Saved map · live map data unavailable' }],
  [{ staleMapData: true, hasMapData: false }, { text: 'Live map data unavailable' }],
  [{ isOnline: false, staleMapData: true }, { text: 'Offline · no saved map here · straight-line routes' }],
  [
    { isOnline: false, offlineCoverage: 'part' },
    { text: 'Offline · partial saved map · straight-line routes' },
  ],
  [
    { isOnline: false, offlineCoverage: 'all' },
    { text: 'Offline · downloaded map · routes use straight lines' },
  ],
  [{ isOnline: false, offlineCoverage: 'all', planningActive: true }, { isRoute: true }],
  [
    { isOnline: false, routeErrorMessage: 'Not saved' },
    { kind: 'draftError', text: 'Not saved' },
  ],
])('%j', (change, expected) => {
  const banner = chooseMapBanner({ ...QUIET, ...change });
  if (expected) expect(banner).toMatchObject(expected as object);
  else expect(banner).toBeNull();
});

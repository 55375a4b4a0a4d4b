import { expect, it } from 'vitest';
import { validDraft } from './draftRecord';

const GABLE = { lat: 54.482, lng: -3.219 };
const many = <Value>(count: number, value: Value) => Array<Value>(count).fill(value);
const line = (points: number) => ({
  type: 'Feature',
  geometry: { type: 'LineString', coordinates: many(points, [-3.2, 54.5]) },
});
const lines = (...features: unknown[]) => ({ type: 'FeatureCollection', features });
const STATS = { distance: 7400, duration: '9000', ascent: 612, descent: 0 };

const read = (members: object) =>
  validDraft(JSON.stringify({ waypoints: [GABLE], savedAt: 100, ...members }));

it.each<[string, object, object]>([
  ['waypoints', { waypoints: many(100, GABLE) }, { waypoints: many(101, GABLE) }],
  ['latitude', { waypoints: [{ lat: '90', lng: -180 }] }, { waypoints: [{ lat: 90.5, lng: 0 }] }],
  ['position', { waypoints: [] }, { waypoints: [{ lat: 54 }] }],
  ['hills', { routeFells: many(500, {}) }, { routeFells: many(501, {}) }],
  ['name', { routeName: '' }, { routeName: null }],
  ['trace mark', { importedTraceDraft: false }, { importedTraceDraft: null }],
  ['time', { savedAt: '100' }, { savedAt: 'yesterday' }],
  ['line', { routeGeoJSON: line(2) }, { routeGeoJSON: line(1) }],
  ['missing line', { directRouteGeoJSON: null }, { directRouteGeoJSON: false }],
  ['lines', { routeGeoJSON: lines(...many(100, line(2))) }, { routeGeoJSON: lines(...many(101, line(2))) }],
  [
    'points of all lines',
    { confirmedRouteGeoJSON: lines(line(10_000), line(10_000)) },
    { confirmedRouteGeoJSON: lines(line(10_000), line(10_000), line(2)) },
  ],
  ['figures', { routeStats: STATS }, { routeStats: { ...STATS, descent: undefined } }],
  [
    'profile',
    { routeStats: { ...STATS, elevationProfile: many(30_000, 5) } },
    { routeStats: { ...STATS, elevationProfile: many(30_001, 5) } },
  ],
])('accepts a draft only with sound %s', (_, sound, unsound) => {
  expect(read(sound)).toMatchObject({ version: 3 });
  expect(read(unsound)).toBeNull();
});

it('keeps what it doesn’t check, renews the version and reads a missing time as 0', () => {
  const draft = { waypoints: [{ ...GABLE, name: 'Great Gable' }], routedRuns: [['a', {}]] };
  expect(read({ ...draft, version: 2, savedAt: null })).toEqual({ ...draft, version: 3, savedAt: 0 });
  expect(['', '[]', 'null', '{"waypoints":['].map(validDraft)).toEqual([null, null, null, null]);
});

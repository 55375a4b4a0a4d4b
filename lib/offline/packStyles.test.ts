import { expect, it } from 'vitest';
import type { OfflineMapPack } from './mapPack';
import {
  offlinePackComplete,
  offlinePackCoversViewport,
  offlinePackPercentage,
  selectOfflineStylePack,
  selectOfflineStylePackForViewport,
  selectPackForStyles,
  styleForOfflinePack,
} from './packStyles';

const HOST = 'https://scarrowden.example';

const pack = (name: string, change: Partial<OfflineMapPack> = {}): OfflineMapPack => ({
  id: name,
  name,
  label: name,
  percentage: 100,
  sizeBytes: 1,
  complete: true,
  styleId: 'fell',
  styleURL: `${HOST}/api/mobile/map-style/fell/offline?offlineToken=tok%2Fen`,
  bounds: [-3.4, 54.3, -2.7, 54.7],
  error: null,
  statusMessage: null,
  ...change,
});

it.each([
  ['active', 99.7, false, 99],
  ['complete', 12, true, 100],
  ['inactive', 100, true, 100],
  ['active', Number.NaN, false, 0],
] as const)('%s at %d', (state, percentage, complete, shown) => {
  const status = { state, percentage, completedResourceSize: 0 };
  expect([offlinePackComplete(status), offlinePackPercentage(status)]).toEqual([complete, shown]);
});

it('picks the saved area that serves a place', () => {
  const unusable = [
    pack('other style', { styleId: 'dark' }),
    pack('unfinished', { complete: false }),
    pack('unreadable', { styleURL: null }),
    pack('unbounded', { bounds: null }),
  ];
  const packs = [...unusable, pack('lakes')];
  expect(selectOfflineStylePack(packs, 'fell', [-2.7, 54.5])?.name).toBe('lakes');
  expect(selectOfflineStylePack(packs, 'fell', [-2.69, 54.5])).toBeNull();
  expect(selectOfflineStylePack(unusable, 'fell', [-3, 54.5])).toBeNull();
});

it('picks the area in the middle of the view before one at its edge', () => {
  const edge = pack('edge', { bounds: [-5, 54, -3.3, 55] });
  const middle = pack('middle', { bounds: [-3.2, 54, -2.8, 55] });
  const view: [[number, number], [number, number]] = [
    [-2.6, 54.6],
    [-3.4, 54.4],
  ];
  expect(selectOfflineStylePackForViewport([edge, middle], 'fell', view)?.name).toBe('middle');
  expect(selectOfflineStylePackForViewport([edge], 'fell', view)?.name).toBe('edge');

  const dark = pack('dark', { ...middle, name: 'dark', styleId: 'dark' });
  expect(selectPackForStyles([edge, dark], ['fell', 'dark'], view)?.name).toBe('dark');
  expect(selectPackForStyles([edge, dark, middle], ['fell', 'dark'], view)?.name).toBe('middle');
  expect(selectPackForStyles([edge, dark], ['satellite', 'fell'], view)?.name).toBe('edge');
  expect(offlinePackCoversViewport(middle, view)).toBe(false);
  expect(offlinePackCoversViewport(pack('all', { bounds: [-5, 54, -2, 55] }), view)).toBe(true);
  expect(offlinePackCoversViewport(null, view)).toBe(false);
});

it.each([
  [
    `${HOST}/api/mobile/scarrowden-tiles/{z}/{x}/{y}.pbf?offlineToken=old&v=2`,
    `${HOST}/api/mobile/scarrowden-tiles/{z}/{x}/{y}.pbf?v=2&offlineToken=tok%2Fen`,
  ],
  [
    '/api/mobile/mapbox-tiles/terrain.json?v=2&offlineToken=old',
    '/api/mobile/mapbox-tiles/terrain.json?v=2&offlineToken=tok%2Fen',
  ],
  ['/api/mobile/mapbox-tiles/terrain.json', '/api/mobile/mapbox-tiles/terrain.json?offlineToken=tok%2Fen'],
  ['/api/mobile/map-fonts/{range}.pbf', '/api/mobile/map-fonts/{range}.pbf'],
  [
    'https://elsewhere.example/api/mobile/mapbox-tiles/1',
    'https://elsewhere.example/api/mobile/mapbox-tiles/1',
  ],
])('asks for %s as it was saved', (address, saved) => {
  const style = (url: string) => ({
    glyphs: address,
    sources: {
      base: { type: 'vector', tiles: [url], maxzoom: 14 },
      own: { type: 'geojson', data: '/api/mobile/scarrowden-tiles/x' },
    },
  });
  expect(styleForOfflinePack(style(address), pack('lakes'), HOST)).toEqual(style(saved));
});

it('leaves a style alone that it cannot rewrite whole, or with a pack of another service', () => {
  const tiles = ['/api/mobile/scarrowden-tiles/1', 'http://[broken'];
  const style = { sources: { base: { type: 'vector', tiles } } };
  expect(styleForOfflinePack(style, pack('lakes'), HOST)).toBe(style);
  const sound = { sources: { base: { type: 'vector', tiles: tiles.slice(0, 1) } } };
  const foreign = pack('foreign', { styleURL: 'https://elsewhere.example/style?offlineToken=a' });
  expect(styleForOfflinePack(sound, foreign, HOST)).toBe(sound);
  expect(styleForOfflinePack(sound, null, HOST)).toBe(sound);
});

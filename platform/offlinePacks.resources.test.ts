import { beforeEach, expect, test, vi } from 'vitest';
import { packResources } from './offlinePacks.resources';

const TILES = 'https://maps.example/tiles/{z}/{x}/{y}.pbf?b=2&offlineToken=a%2Fb';

const documents: Record<string, unknown> = {
  style: {
    version: 8,
    sprite: 'https://maps.example/sprite?v=3',
    glyphs: 'https://maps.example/fonts/{fontstack}/{range}.pbf',
    sources: {
      land: { type: 'vector', url: 'land.json' },
      photo: { type: 'raster', tiles: ['a/{z}/{x}/{y}', 'b/{z}/{x}/{y}'], tileSize: 256, maxzoom: 12 },
      lakes: { type: 'geojson', data: 'lakes.geojson' },
    },
    layers: [
      { id: 'names', type: 'symbol', source: 'land', layout: { 'text-font': ['Outfit Bold'] } },
      { id: 'more names', type: 'symbol', source: 'land', layout: { 'text-font': ['Outfit Bold'] } },
    ],
  },
  'land.json': { tiles: [TILES], minzoom: 11, maxzoom: 12 },
};

// Helvellyn and its neighbours: a box that crosses tile edges at zoom 12.
const area = {
  styleURL: 'style',
  bounds: [-3.1, 54.5, -2.95, 54.6] as [number, number, number, number],
  minZoom: 10,
  maxZoom: 16,
  metadata: {},
};

beforeEach(() => vi.stubGlobal('devicePixelRatio', 2));

test('an area needs every file that the map view asks for, addressed as the map view does it', async () => {
  const { total, tiles, slice } = await packResources(area, async (address) => documents[address]);
  const all = slice(0, 10_000);
  const addresses = all.map(({ address }) => address);

  expect(all).toHaveLength(total);
  expect(new Set(addresses).size).toBe(total);
  expect(all.filter(({ isTile }) => isTile)).toHaveLength(tiles);
  expect(addresses).toEqual(
    expect.arrayContaining([
      'style',
      'land.json',
      'lakes.geojson',
      'https://maps.example/sprite@2x.json?v=3',
      'https://maps.example/sprite@2x.png?v=3',
      'https://maps.example/fonts/Outfit Bold/0-255.pbf',
      // 54.55° N, 3.0° W.
      'https://maps.example/tiles/11/1006/652.pbf?b=2&offlineToken=a%2Fb',
      'https://maps.example/tiles/12/2013/1304.pbf?b=2&offlineToken=a%2Fb',
    ]),
  );
  const zooms = (pattern: RegExp) =>
    new Set(addresses.flatMap((address) => pattern.exec(address)?.[1] ?? []));
  expect(zooms(/tiles\/(\d+)/)).toEqual(new Set(['11', '12']));
  expect(zooms(/^[ab]\/(\d+)/)).toEqual(new Set(['11', '12']));
});

test('a download that goes on in the middle misses nothing', async () => {
  const { total, slice } = await packResources(area, async (address) => documents[address]);
  const pieces = [];
  for (let done = 0; done < total; done += 7) pieces.push(...slice(done, 7));
  expect(pieces).toEqual(slice(0, total));
});

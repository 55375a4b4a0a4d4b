import { expect, it } from 'vitest';
import { WEB_BASE_URL } from '@/lib/api/address';
import {
  cleanStyleForMapLibre,
  cleanStyleFromConfigStyle,
  MAP_GLYPHS_URL,
  sanitiseAndroidStyleForCompatibility,
} from './styleCleaning';

const layer = (id: string, source: string, more = {}) => ({ id, type: 'line', source, ...more });

it('keeps what the map can draw and points it at the service', () => {
  const style = {
    version: 8,
    metadata: {},
    sky: {},
    sprite: ' ',
    terrain: { source: 'dem' },
    glyphs: 'mapbox://fonts/mapbox/{fontstack}/{range}.pbf',
    sources: {
      scarrowden: { type: 'vector', tiles: ['/t/{z}/{x}/{y}.pbf?v=1&a=b', ' '], minzoom: 5, maxzoom: 18 },
      streets: { type: 'vector', url: 'mapbox://mapbox.mapbox-streets-v8', maxzoom: 14 },
      dem: { type: 'raster-dem', url: 'mapbox://mapbox.mapbox-terrain-dem-v1', tileSize: 256 },
      imagery: { type: 'raster', url: 'mapbox://mapbox.satellite' },
      paths: { type: 'geojson', data: 'http://localhost:3008/paths.geojson' },
      blank: { type: 'geojson', data: ' ' },
    },
    layers: [
      layer('streets', 'streets', { paint: { 'line-dasharray': 2 } }),
      layer('imagery', 'imagery'),
      layer('blank', 'blank'),
      { id: 'names', type: 'symbol', source: 'scarrowden', layout: { 'text-font': ['Noto Semibold', 'X'] } },
      { id: 'Hill names', type: 'symbol', source: 'scarrowden' },
      { id: 'background', type: 'background' },
    ],
  };
  const original = structuredClone(style);
  expect(cleanStyleForMapLibre(style, 'pk')).toEqual({
    version: 8,
    glyphs: MAP_GLYPHS_URL,
    terrain: { source: 'dem' },
    sources: {
      scarrowden: {
        type: 'vector',
        tiles: [`${WEB_BASE_URL}/t/{z}/{x}/{y}.pbf?v=1&a=b`],
        minzoom: 7,
        maxzoom: 16,
      },
      streets: {
        type: 'vector',
        tiles: ['https://api.mapbox.com/v4/mapbox.mapbox-streets-v8/{z}/{x}/{y}.vector.pbf?access_token=pk'],
        minzoom: 0,
        maxzoom: 14,
      },
      dem: {
        type: 'raster-dem',
        tiles: ['https://api.mapbox.com/v4/mapbox.mapbox-terrain-dem-v1/{z}/{x}/{y}.pngraw?access_token=pk'],
        minzoom: 0,
        maxzoom: 14,
        tileSize: 512,
        encoding: 'mapbox',
      },
      paths: { type: 'geojson', data: `${WEB_BASE_URL}/paths.geojson` },
    },
    layers: [
      layer('streets', 'streets', { paint: { 'line-dasharray': [2] } }),
      { id: 'names', type: 'symbol', source: 'scarrowden', layout: { 'text-font': ['Outfit Bold'] } },
      { id: 'background', type: 'background' },
    ],
  });
  expect(style).toEqual(original);
  const withoutToken = cleanStyleForMapLibre(style, null);
  expect(Object.keys(withoutToken?.sources ?? {})).toEqual(['scarrowden', 'paths']);
  expect(withoutToken).not.toHaveProperty('terrain');
});

it.each([
  ['no JSON', '{'],
  ['a list', []],
  ['a broken source', { sources: { a: null }, layers: [layer('a', 'a')] }],
  ['nothing left to draw', { sources: { a: { type: 'raster' } }, layers: [layer('a', 'a')] }],
])('gives no style for %s', (_, style) => expect(cleanStyleFromConfigStyle(style, null)).toBeNull());

it('leaves out what the phone cannot draw', () => {
  const style = {
    sources: { film: { type: 'Video' }, land: { type: 'vector', url: 'x' } },
    terrain: { source: 'film' },
    layers: [layer('film', 'film'), layer('land', 'land', { layout: { 'text-font': ['a', 'b', 'c'] } })],
  };
  expect(sanitiseAndroidStyleForCompatibility(style)).toEqual({
    version: 8,
    sources: { land: { type: 'vector', url: 'x' } },
    layers: [layer('land', 'land', { layout: { 'text-font': ['a'] } })],
  });
});

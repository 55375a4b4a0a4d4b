import { expect, test } from 'vitest';
import * as overlays from '@/components/mapScreen/overlayLayers';
import { SCARROWDEN_FELL_LABEL_STYLE } from '@/lib/maps/labelStyles';
import type { MapLayer } from '@/platform/mapView.types';
import * as recorder from '../recording/liveMapLayers';
import { fellLayers, progressLayers, tumpLayers } from './hillLayers';

const isLayer = (value: unknown): value is MapLayer =>
  typeof value === 'object' && value !== null && 'id' in value && 'type' in value;

function literalsIn(value: unknown): unknown[] {
  if (typeof value !== 'object' || value === null) return [];
  if (Array.isArray(value) && value[0] === 'literal') return [value[1]].flat();
  return Object.values(value).flatMap(literalsIn);
}

test('the layers hold no list that would close the app on Android', () => {
  const layers = [
    ...[fellLayers, progressLayers, tumpLayers].flatMap((make) => make(SCARROWDEN_FELL_LABEL_STYLE)),
    ...[recorder, overlays].flatMap(Object.values).flat().filter(isLayer),
  ];
  expect(layers.length).toBeGreaterThan(50);
  // Android's map view only accepts strings, numbers and booleans in a literal list, and throws at null.
  expect(
    layers.filter((layer) => literalsIn(layer).some((item) => Object(item) === item || item === null)),
  ).toEqual([]);
});

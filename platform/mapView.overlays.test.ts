import type { Feature } from 'geojson';
import type { GeoJSONSourceDiff, Map as MapLibreMap } from 'maplibre-gl';
import { expect, test, vi } from 'vitest';
import { createOverlays } from './mapView.overlays';
import type { MapSourceProps } from './mapView.types';

/** A fake map that records the updates of one source. Each update takes a moment. */
function fakeMap() {
  const drawn = new Map<unknown, string>();
  const updates: number[] = [];
  let source: object | undefined;
  const map = {
    addSource: () => {
      source = {
        async updateData({ remove = [], add = [] }: GeoJSONSourceDiff) {
          for (const id of remove) if (!drawn.delete(id)) throw new Error(`${id} isn't there`);
          for (const { id, properties } of add) drawn.set(id, properties?.name);
          updates.push(add.length + remove.length);
          await new Promise((resolve) => setTimeout(resolve));
        },
      };
    },
    getSource: () => source,
    getLayersOrder: () => [],
    addLayer() {},
  };
  return { map: map as unknown as MapLibreMap, names: () => [...drawn.values()].sort(), updates };
}

const hills = (count: number, prefix = 'hill'): Feature[] =>
  Array.from({ length: count }, (_, i) => ({
    type: 'Feature',
    geometry: { type: 'Point', coordinates: [0, 0] },
    properties: { name: `${prefix} ${i}` },
  }));
const source = (features: Feature[]): MapSourceProps => ({
  id: 'hills',
  layers: [],
  data: { type: 'FeatureCollection', features },
});
const namesOf = (features: Feature[]) => features.map(({ properties }) => properties!.name).sort();

test('many hills reach the map in pieces, later ones by what changed, and the newest wish wins', async () => {
  const { map, names, updates } = fakeMap();
  const overlays = createOverlays();
  const all = hills(5000);
  overlays.show(source(all));
  overlays.drawOn(map);
  await vi.waitFor(() => expect(names()).toEqual(namesOf(all)));
  expect(updates).toEqual([800, 800, 800, 800, 800, 800, 200]);

  const inView = [...all.slice(1, 5000), ...hills(2, 'tarn')];
  overlays.show(source(inView));
  await vi.waitFor(() => expect(names()).toEqual(namesOf(inView)));
  expect(updates.slice(7)).toEqual([3]);

  const last = hills(3, 'beck');
  overlays.show(source(hills(5000, 'crag')));
  overlays.show(source(last));
  await vi.waitFor(() => expect(names()).toEqual(namesOf(last)));
});

import { expect, test, vi } from 'vitest';
import { handleRegionDidChange, MAP_START, setMapHandle, zoomBy } from './mapCamera';

test('every quick press on a zoom button counts, though the map reports zooms on the way', () => {
  const move = vi.fn();
  setMapHandle({ move } as never);
  const { center, zoom } = MAP_START;
  zoomBy(1);
  handleRegionDidChange({ center, zoom: zoom + 0.4, bearing: 0, bounds: [-3.2, 54.4, -3, 54.5] });
  zoomBy(1);
  expect(move.mock.lastCall).toMatchObject([{ zoom: zoom + 2 }]);
});

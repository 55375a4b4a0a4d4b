import { expect, it } from 'vitest';
import type { Bounds } from '@/lib/geo';
import { chooseOfflineMaxZoom, OFFLINE_REGION_PRESETS, offlineRegion } from './areaPresets';

it('plans every region with its buffer, and large ones less closely', () => {
  const plans = OFFLINE_REGION_PRESETS.map(({ id }) => {
    const { bounds, isLarge } = offlineRegion(id)!;
    return [id, chooseOfflineMaxZoom(bounds), isLarge];
  });
  expect(plans).toEqual([
    ['lake-district', 14, false],
    ['peak-district', 14, false],
    ['yorkshire-dales-and-moors', 13, true],
    ['snowdonia', 14, false],
    ['cairngorms', 14, false],
    ['loch-lomond', 14, false],
    ['mourne-mountains', 14, false],
    ['wicklow-midlands', 12, true],
  ]);
});

const DEGREE_KM = 111.32;

it.each([
  [100, 160, 13],
  [140, 140, 13],
  [200, 160, 12],
  [100, 100, 14],
])('an area of %d by %d km ends at zoom %d', (widthKm, heightKm, zoom) => {
  const bounds: Bounds = [0, -heightKm / DEGREE_KM / 2, widthKm / DEGREE_KM, heightKm / DEGREE_KM / 2];
  expect(chooseOfflineMaxZoom(bounds)).toBe(zoom);
});

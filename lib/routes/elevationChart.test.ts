import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import {
  buildElevationChartModel,
  layoutElevationPeakMarkers,
  positionRouteFells,
  sampleElevationProfile,
} from './elevationChart';
import { enrichPlannedRouteFell, normaliseMapRouteFells } from './routeHills';

it('draws a long profile from few heights, the lowest and the highest among them', () => {
  const profile = Array.from({ length: 10_000 }, (_, i) => 300 + Math.sin(i / 300) * 100);
  profile[4321] = 999;
  profile[77] = 1;
  const samples = sampleElevationProfile(profile);
  expect(samples.length).toBeLessThanOrEqual(180);
  expect(samples.map(({ sourceIndex }) => sourceIndex)).toEqual(expect.arrayContaining([0, 77, 4321, 9999]));
  expect([0, 1].map((max) => sampleElevationProfile(profile, max).length)).toEqual([180, 4]);
  expect(buildElevationChartModel({ profile, distanceM: 10_000, width: 47, height: 190 })).toBeNull();
  expect(buildElevationChartModel({ profile: [5, 5], distanceM: 0, width: 300, height: 190 })).toMatchObject({
    yTicks: [{ label: '5m' }, { label: '6m' }, { label: '6m' }],
    gradePaths: [{ color: '#94a3b8' }],
  });
});

it('numbers hills in the order of the route, and stacks those that are close', () => {
  const line: LngLat[] = Array.from({ length: 11 }, (_, i) => [-3, 54 + i / 100]);
  const fells = normaliseMapRouteFells([
    { name: 'Nowhere' },
    { name: 'Last', lat: 54.1, lng: -3.001, metres: 0 },
    { name: 'First', routeIndex: 1.4, lat: 54.09, lng: -3 },
  ]);
  expect(positionRouteFells(fells, line, 101).map(({ name, profileIndex }) => [name, profileIndex])).toEqual([
    ['First', 10],
    ['Last', 100],
    ['Nowhere', null],
  ]);
  const marks = layoutElevationPeakMarkers(
    [100, 110, 120, 130].map((pointX) => ({ pointX, pointY: 150 })),
    300,
  );
  expect(new Set(marks.map(({ markerX, markerY }) => `${markerX} ${markerY}`)).size).toBe(4);
  expect(marks.every(({ markerY }) => markerY >= 18 && markerY < 150)).toBe(true);
});

it('completes a hill from the catalogue without overruling what the route knows', () => {
  const hill = (name: string, lat: number, rest = {}) => ({
    geometry: { coordinates: [-3, lat] },
    properties: { name, metres: 700, slug: `${name}-${lat}`, ...rest },
  });
  const catalogue = {
    features: [
      hill('High Pike', 54.1),
      hill('High-Pike', 54.5, { isWainwright: true }),
      hill('Crag & Tor', 54.9),
    ],
  };
  const complete = (fell: object) => enrichPlannedRouteFell(normaliseMapRouteFells([fell])[0]!, catalogue);
  expect(complete({ name: 'high pike', isFell: true, lat: 54.501, lng: -3 })).toMatchObject({
    slug: 'High-Pike-54.5',
    classification: 'wainwright',
  });
  expect(complete({ name: 'High Pike' }).slug).toBeNull();
  expect(complete({ name: 'Crag and Tor', metres: 0, isMunro: true })).toMatchObject({
    metres: 700,
    classification: 'munro',
  });
});

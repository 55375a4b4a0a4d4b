import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { mapGeometry, simplifyLineForMap } from './routeLine';

it('draws all sides of a round, and stops just short of its start', () => {
  const [start, second, third]: LngLat[] = [
    [-3, 54],
    [-3, 54.01],
    [-3.01, 54],
  ];
  const drawn = simplifyLineForMap([start!, second!, third!, start!]);
  expect(drawn.slice(0, 3)).toEqual([start, second, third]);
  expect(drawn[3]).toEqual([-3.00004, 54]);
  const close: LngLat = [-3.00001, 54];
  expect(simplifyLineForMap([start!, second!, close, start!])).toEqual([start, second, close]);
  expect(simplifyLineForMap([start!, second!])).toEqual([start, second]);
});

it('draws no line over the gap after a section with a single point', () => {
  const walk: LngLat[] = [
    [-3, 54.1],
    [-3, 54.2],
  ];
  const carPark: LngLat = [-3, 54];
  const geometry = mapGeometry([carPark, ...walk], [[carPark], walk]);
  expect(geometry).toEqual({ type: 'LineString', coordinates: walk });
});

it('draws a long section with as much detail as if there were no short one beside it', () => {
  const track = Array.from({ length: 1000 }, (_, i): LngLat => [-3, 54 + i / 1e4]);
  const { coordinates } = mapGeometry(track, [track.slice(0, 10), track.slice(10)], 100);
  expect(coordinates).toMatchObject([{ length: 2 }, { length: 99 }]);
});

import type { FeatureCollection } from 'geojson';
import { expect, test } from 'vitest';
import { fellsGeoJson, trackGeoJson, waypointsGeoJson } from './liveMap';
import type { TrackPoint } from './types';

/** A track going east, one letter for each point: "o" observed, "e" estimated, "B" first after a break. */
const track = (kinds: string): TrackPoint[] =>
  [...kinds].map((kind, lng) => ({
    lat: 54,
    lng,
    ele: null,
    time: lng,
    ...(kind === 'e' && { estimated: true as const }),
    ...(kind === 'B' && { segmentBreak: true as const }),
  }));

const lines = ({ features }: FeatureCollection) =>
  features.map(({ geometry }) =>
    geometry.type === 'LineString' ? geometry.coordinates.map(([lng]) => lng).join('-') : geometry.type,
  );

test.each([
  ['ooo', ['0-1-2'], []],
  ['ooeeoo', ['0-1', '3-4-5'], ['1-2-3']],
  ['ooBo', ['0-1', '2-3'], []],
  ['ooB', ['0-1'], []],
  ['eee', [], ['0-1-2']],
  ['eeBe', [], ['0-1', '2-3']],
])('the track %s is drawn as %j, estimated %j', (kinds, observed, estimated) => {
  const drawn = trackGeoJson(track(kinds));
  expect(lines(drawn.observed)).toEqual(observed);
  expect(lines(drawn.estimated)).toEqual(estimated);
});

test('a track cut anywhere into two pieces with a common point is drawn the same', () => {
  const points = track('ooeeoBooeBeeo');
  const steps = (pieces: TrackPoint[][], kind: 'observed' | 'estimated') =>
    pieces
      .flatMap((piece) => lines(trackGeoJson(piece)[kind]))
      .flatMap((line) => {
        const lngs = line.split('-');
        return lngs.slice(1).map((lng, index) => `${lngs[index]}-${lng}`);
      });
  for (let cut = 0; cut < points.length; cut++) {
    const pieces = [points.slice(0, cut + 1), points.slice(cut)];
    expect(steps(pieces, 'observed'), `cut at ${cut}`).toEqual(steps([points], 'observed'));
    expect(steps(pieces, 'estimated'), `cut at ${cut}`).toEqual(steps([points], 'estimated'));
  }
});

test('a hill listed twice is drawn once, as the higher of the two', () => {
  const hill = { id: 1, name: 'Gavel Fell', lat: 54.5, lng: -3.3, metres: 525, classification: 'Wainwright' };
  const { features } = fellsGeoJson([hill, { ...hill, id: 2, name: 'gavel fell ', metres: 526 }]);
  expect(features.map(({ properties }) => properties)).toEqual([
    { id: '2', name: 'gavel fell ', metres: 526, displayClass: 'wainwright' },
  ]);
});

test('a round shows its start and its finish, though both lie at one place', () => {
  const place = { lat: 54.5, lng: -3.3 };
  const waypoints = [
    { ...place, name: 'Car park' },
    { lat: 95, lng: 0, name: 'Nowhere' },
    { ...place, name: 'Car park' },
  ];
  const route = { name: 'Round', distanceM: null, line: [], waypoints, source: 'planned-route' as const };
  expect(waypointsGeoJson(route).features.map(({ properties }) => properties?.waylabel)).toEqual([
    '0: Car park',
    '1: Car park',
  ]);
});

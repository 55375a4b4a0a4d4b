import { expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import {
  hydratePlannedRouteLibraryEntry,
  mergeUniquePlannedFells,
  normalisePlannedRouteLibrary,
} from './libraryRoutes';

const line: LngLat[] = [
  [-3.1, 54.5],
  [-3.11, 54.51],
  [-3.12, 54.5],
];

it('keeps the routes that have an id and a name, whatever else they lack', () => {
  const routes = normalisePlannedRouteLibrary([
    { id: 0, name: 'No id' },
    { id: 4.5, name: 'Half an id' },
    { id: 3, name: ' ' },
    'no route',
    { id: '17', name: ' Round ', mapPoints: JSON.stringify(line.slice(1)), route: { line }, distance: '900' },
    { id: 18, name: 'Points only', points: line.slice(1), distance: -1, createdAt: 'soon', completed: 1 },
  ]);
  expect(routes).toMatchObject([
    { id: 17, name: 'Round', line, mapPoints: { line }, distance: 900, waypoints: [{}, { name: 'Finish' }] },
    { id: 18, mapPoints: null, route: null, distance: null, createdAt: null, completed: false },
  ]);
  expect(routes[1]?.waypoints.map(({ name }) => name)).toEqual(['Waypoint 1', 'Waypoint 2']);
});

it('reads the hills of a route, also those known by name only', () => {
  const fells = [
    ' Helvellyn ',
    123,
    '',
    { name: 'Fairfield', lat: 95, lng: -3, metres: 873, isHewitt: true },
    {},
  ];
  const [route] = normalisePlannedRouteLibrary([{ id: 1, name: 'Tops', summitedFells: fells }]);
  expect(route?.summitedFells).toMatchObject(['Helvellyn', '123', { id: 'fell-3', lng: -3, metres: 873 }]);
  expect(route?.summitedFells[2]).toMatchObject({ isHewitt: true, isMunro: false });
  expect(route?.summitedFells[2]).not.toHaveProperty('lat');
});

it('completes a route without losing a good line to an empty one', () => {
  const [entry] = normalisePlannedRouteLibrary([{ id: 5, name: 'Old name', completed: true }]);
  const activity = { activity: { id: 9, name: 'New name', mapPoints: line, distance: 4000 } };
  const gpx = { gpx: { mapPoints: [], waypoints: [], name: 'track.gpx', distance: 4100 } };
  expect(hydratePlannedRouteLibraryEntry(entry!, activity, gpx)).toMatchObject({
    id: 5,
    name: 'New name',
    completed: true,
    line,
    distance: 4100,
  });
  expect(hydratePlannedRouteLibraryEntry(entry!, null, undefined)).toMatchObject({ id: 5, mapPoints: null });
});

it('joins lists of hills without repeats', () => {
  const merged = mergeUniquePlannedFells<object>(
    [{ id: 1, name: 'Helvellyn', height: null }],
    [
      { id: '1', name: 'helvellyn', height: 950 },
      { name: 'HELVELLYN', height: 7 },
    ],
    [{ id: 2, name: 'Helvellyn', slug: 'helvellyn' }, { id: 2, name: 'Known by id' }, { name: '' }],
  );
  expect(merged).toEqual([{ id: 1, name: 'Helvellyn', height: 950, slug: 'helvellyn' }]);
});

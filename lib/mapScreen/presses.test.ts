import { beforeEach, expect, it } from 'vitest';
import type { LngLat } from '@/lib/geo';
import { type MapFellFeature, normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { mapData } from '@/lib/maps/mapData';
import { plannerState } from '@/lib/routes/plannerState';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { routePlanner } from '@/lib/routes/routePlanner';
import { closeOverlay, mapScreen } from './mapScreen';
import {
  areRoutesSuggested,
  findHill,
  handleFellPress,
  handleHillChoice,
  handleSuggestedRoutePress,
} from './presses';

const hill = (name: string, coordinates: LngLat, more: object = {}) => ({
  type: 'Feature' as const,
  geometry: { type: 'Point' as const, coordinates },
  properties: { name, ...more },
});

const CATALOGUE = [
  hill('Brown Hill', [-4.2, 55.4], { metres: 401 }),
  hill('Brown Hill', [-3.1, 54.5], { metres: 402 }),
  hill('Great Gable', [-3.219, 54.482], { metres: 899, slug: 'great-gable' }),
];

beforeEach(() => {
  closeOverlay();
  routePlanner.clearPlannedRoute();
  routePlanner.setPlanning(false);
  const fells = normaliseMapFellFeatureCollection({ type: 'FeatureCollection', features: CATALOGUE });
  mapData.setState({ fells });
});

it('opens the hill under the finger, though others share its name', () => {
  // The map view rounds the positions of the features that it has drawn.
  const lngLat: LngLat = [-3.10002, 54.49998];
  handleFellPress({ point: [200, 300], lngLat, features: [hill('Brown Hill', lngLat)] });
  expect(mapScreen.getState().overlay).toMatchObject({ kind: 'hill', hill: { metres: 402 } });
});

it.each([
  ['by its address, wherever it lies', { slug: 'great-gable', lng: 0, lat: 0 }],
  ['by its place, whatever the walker calls it', { name: 'Lunch', lng: -3.219, lat: 54.482 }],
])('finds the hill of a waypoint %s', (_, waypoint) => {
  expect(findHill(waypoint)?.properties.name).toBe('Great Gable');
});

it('keeps suggested routes on the map when their sheet is closed, and a press on one opens it again', () => {
  routeGenerator.state.setState({ alternatives: [{ id: 'a' }, { id: 'b' }] as never });
  routeGenerator.close();
  expect(areRoutesSuggested()).toBe(true);
  const feature = { ...hill('', [-3, 54]), properties: { routeId: 'b' } };
  handleSuggestedRoutePress({ point: [90, 90], lngLat: [-3, 54], features: [feature] });
  expect(routeGenerator.state.getState()).toMatchObject({
    generateRouteModalVisible: true,
    selectedAlternativeId: 'b',
  });
  routeGenerator.clearSuggestions();
  expect(areRoutesSuggested()).toBe(false);
});

it('uses a chosen hill for a generated route, as the next waypoint, or to show its details', () => {
  const gable = findHill({ slug: 'great-gable', lng: 0, lat: 0 }) as MapFellFeature;
  routeGenerator.startAutoRoutePick('start');
  handleHillChoice(gable);
  expect(routeGenerator.state.getState().start).toMatchObject({
    name: 'Great Gable',
    fellSlug: 'great-gable',
  });
  routePlanner.setPlanning(true);
  handleHillChoice(gable);
  expect(plannerState.getState().waypoints).toMatchObject([{ name: 'Great Gable', isFell: true }]);
  expect(mapScreen.getState().overlay).toBeNull();
  routePlanner.setPlanning(false);
  handleHillChoice(gable);
  expect(mapScreen.getState().overlay).toMatchObject({ kind: 'hill' });
});

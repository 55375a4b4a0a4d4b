import type { Feature, FeatureCollection } from 'geojson';
import { useStore } from 'zustand';
import { areRoutesSuggested, handleSuggestedRoutePress } from '@/lib/mapScreen/presses';
import { MAP_FONT_BOLD } from '@/lib/maps/styleCleaning';
import type { AutoRouteAlternative } from '@/lib/routes/generation';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { autoRouteLanes, autoRouteNumberFeatures, autoRouteStartFeatures } from '@/lib/routes/routeLine';
import { MapSource } from '@/platform/mapView';
import type { MapExpression, MapLayer } from '@/platform/mapView.types';

const IS_SELECTED: MapExpression = ['get', 'selected'];
const COLOUR: MapExpression = ['get', 'colour'];
const DRAW_ORDER: MapExpression = ['get', 'drawOrder'];

/** Draws routes that share a path side by side. */
const lane = (id: string, paint: object): MapLayer => ({
  id,
  type: 'line',
  layout: { 'line-cap': 'round', 'line-join': 'round', 'line-sort-key': DRAW_ORDER },
  paint: { 'line-offset': ['get', 'lane'], ...paint },
});

const LINE_LAYERS: MapLayer[] = [
  // Practically invisible, but wide enough to tap.
  lane('auto-route-hit', { 'line-color': '#000000', 'line-width': 20, 'line-opacity': 0.01 }),
  lane('auto-route-casing', {
    'line-color': 'rgba(17,24,39,0.92)',
    'line-width': ['case', IS_SELECTED, 10, 8],
    'line-opacity': ['case', IS_SELECTED, 1, 0.76],
  }),
  lane('auto-route-line', { 'line-color': COLOUR, 'line-width': ['case', IS_SELECTED, 7, 5] }),
];

const badge = (id: string, radius: number | MapExpression, colour: string | MapExpression): MapLayer => ({
  id,
  type: 'circle',
  layout: { 'circle-sort-key': DRAW_ORDER },
  paint: {
    'circle-radius': radius,
    'circle-color': colour,
    'circle-stroke-width': 2,
    'circle-stroke-color': '#ffffff',
  },
});

const letter = (id: string, text: string | MapExpression, colour: string): MapLayer => ({
  id,
  type: 'symbol',
  layout: {
    'text-field': text,
    'text-font': [MAP_FONT_BOLD],
    'text-size': 10,
    'text-allow-overlap': true,
    'text-ignore-placement': true,
    'symbol-sort-key': DRAW_ORDER,
  },
  paint: { 'text-color': colour },
});

const NUMBER_LAYERS = [
  badge('auto-route-option-circles', ['case', IS_SELECTED, 13, 11], COLOUR),
  letter('auto-route-option-numbers', ['to-string', ['get', 'number']], '#07100a'),
];

const START_LAYERS = [
  badge('auto-route-start-badges', 11, '#16a34a'),
  letter('auto-route-start-symbols', 'S', '#ffffff'),
];

const lineFeatures = (
  alternatives: AutoRouteAlternative[],
  selectedId: string | null,
): FeatureCollection => ({
  type: 'FeatureCollection',
  features: autoRouteLanes(alternatives).map(
    ({ route: { id, colour, geometry }, laneOffset }, drawOrder): Feature => ({
      type: 'Feature',
      geometry,
      properties: { routeId: id, colour, selected: id === selectedId, lane: laneOffset, drawOrder },
    }),
  ),
});

/** The routes that the service suggests. Users tap one to choose it. */
export function SuggestedRouteSources() {
  const generator = useStore(routeGenerator.state);
  const alternatives = areRoutesSuggested(generator) ? generator.alternatives : [];
  const selectedId = generator.selectedAlternativeId;
  return (
    <>
      <MapSource
        id="auto-routes"
        data={lineFeatures(alternatives, selectedId)}
        layers={LINE_LAYERS}
        onPress={handleSuggestedRoutePress}
      />
      <MapSource
        id="auto-route-markers"
        data={autoRouteNumberFeatures(alternatives, selectedId)}
        layers={NUMBER_LAYERS}
        onPress={handleSuggestedRoutePress}
      />
      <MapSource id="auto-route-starts" data={autoRouteStartFeatures(alternatives)} layers={START_LAYERS} />
    </>
  );
}

import type { FeatureCollection } from 'geojson';
import { useStore } from 'zustand';
import { activityTypeColor } from '@/lib/activityTypes';
import { layerSwitches } from '@/lib/mapScreen/layerSwitches';
import { myRouteFeatures } from '@/lib/mapScreen/myRoutesLayer';
import { areRoutesSuggested } from '@/lib/mapScreen/presses';
import { regionHighlight } from '@/lib/mapScreen/regionHighlight';
import { SCARROWDEN_ROUTE_DIRECTION_ARROW as ARROW } from '@/lib/maps/labelStyles';
import { MAP_FONT_BOLD } from '@/lib/maps/styleCleaning';
import { NO_ROUTE, plannerState } from '@/lib/routes/plannerState';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { routeLibrary } from '@/lib/routes/routeLibrary';
import { directRouteLegFeatures, plannedRouteLineFeatures } from '@/lib/routes/routeLine';
import { MapSource } from '@/platform/mapView';
import type { MapLayer } from '@/platform/mapView.types';
import { MY_ROUTE_LAYERS } from './overlayLayers';
import { SuggestedRouteSources } from './SuggestedRouteSources';

const NOTHING: FeatureCollection = { type: 'FeatureCollection', features: [] };

const ROUND = { 'line-cap': 'round', 'line-join': 'round' } as const;
const CASING = 'rgba(17,24,39,0.92)';

/** A line with a dark edge, so that it stands out on any map. */
const casedLine = (id: string, colour: string): MapLayer[] => [
  {
    id: `${id}-casing`,
    type: 'line',
    layout: ROUND,
    paint: { 'line-color': CASING, 'line-width': 10 },
  },
  { id: `${id}-line`, type: 'line', layout: ROUND, paint: { 'line-color': colour, 'line-width': 7 } },
];

const DIRECT_LAYERS = casedLine('direct-route', '#fb923c');

const DIRECTION_LAYERS: MapLayer[] = [
  {
    id: 'scarrowden-route-direction-arrows',
    type: 'symbol',
    layout: {
      'symbol-placement': 'line',
      'symbol-spacing': ARROW.nativeSpacing,
      'symbol-avoid-edges': true,
      'text-field': ARROW.nativeGlyph,
      'text-font': [MAP_FONT_BOLD],
      'text-size': ARROW.nativeTextSize,
      'text-rotation-alignment': 'map',
      'text-pitch-alignment': 'map',
      'text-keep-upright': false,
      'text-allow-overlap': true,
      'text-ignore-placement': true,
    },
    paint: {
      'text-color': ARROW.nativeColor,
      'text-halo-color': ARROW.nativeHaloColor,
      'text-halo-width': ARROW.nativeHaloWidth,
      'text-opacity': ARROW.opacity,
    },
  },
];

/** The planned route is hidden while a region is highlighted or suggested routes are shown. */
export function useRouteIsShown(): boolean {
  const isRegionShown = useStore(regionHighlight, ({ region }) => region !== null);
  const isChoosing = useStore(routeGenerator.state, areRoutesSuggested);
  return !isRegionShown && !isChoosing;
}

export function RouteSources() {
  const { route, activityType } = useStore(plannerState);
  const shown = useRouteIsShown() ? route : NO_ROUTE;
  const line = plannedRouteLineFeatures(shown);
  return (
    <>
      <MyRoutesSource />
      <MapSource
        id="planned-route"
        data={line}
        layers={casedLine('scarrowden-planned-route', activityTypeColor(activityType))}
      />
      <MapSource id="direct-route-legs" data={directRouteLegFeatures(shown)} layers={DIRECT_LAYERS} />
      <MapSource id="route-direction" data={line} layers={DIRECTION_LAYERS} />
      <SuggestedRouteSources />
    </>
  );
}

function MyRoutesSource() {
  const isOn = useStore(layerSwitches, ({ showSavedRoutes }) => showSavedRoutes);
  const library = useStore(routeLibrary);
  return (
    <MapSource
      id="saved-routes-overlay"
      data={isOn ? myRouteFeatures(library) : NOTHING}
      layers={MY_ROUTE_LAYERS}
    />
  );
}

import { useIsFocused } from 'expo-router';
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { useSavedStyle } from '@/components/maps/useSavedStyle';
import { WEB_ORIGIN } from '@/lib/api/address';
import { cornersOf, squareIn } from '@/lib/geo';
import { locating, mapMovedByUser } from '@/lib/mapScreen/locate';
import {
  handleRegionDidChange,
  holdMap,
  MAP_LIMITS,
  MAP_MIN_ZOOM,
  MAP_START,
  mapCamera,
} from '@/lib/mapScreen/mapCamera';
import { mapHasDrawn } from '@/lib/mapScreen/mapLoading';
import { mapScreen, pressGuard } from '@/lib/mapScreen/mapScreen';
import { fallBackToStreets, mapStyle, maxZoomOf } from '@/lib/mapScreen/mapStyle';
import { handleMapLongPress, handleMapPress } from '@/lib/mapScreen/presses';
import { selectOfflineStylePackForViewport, styleForOfflinePack } from '@/lib/offline/packStyles';
import { savedAreas } from '@/lib/offline/savedAreas';
import { plannerState } from '@/lib/routes/plannerState';
import { MapView } from '@/platform/mapView';
import type { MapRegionChange } from '@/platform/mapView.types';
import { AreaSources, GroundSources, HillSources, MAP_ORDER, WayThereSources } from './MapSources';
import { MAP_ICON_IMAGES } from './overlayLayers';
import { RouteSources } from './RouteSources';
import { WaypointMarkers } from './WaypointMarkers';

/** The style as the saved area in view wants it: its tiles are kept under that area's own token. */
function useDrawnStyle() {
  const chosen = useStore(mapStyle);
  const packs = useStore(savedAreas, (areas) => areas.packs);
  const view = cornersOf(useStore(mapCamera, (camera) => camera.viewport.bounds));
  const saved = useSavedStyle(packs, chosen.activeStyleId, view);
  const styleId = saved?.id ?? chosen.activeStyleId;
  const document = saved?.document ?? chosen.document;
  const pack = styleId ? selectOfflineStylePackForViewport(packs, styleId, view) : null;
  // Left to the compiler, the style would be made anew at every move of the map.
  return useMemo(() => styleForOfflinePack(document, pack, WEB_ORIGIN), [document, pack]);
}

function handleRegionIsChanging(region: MapRegionChange) {
  pressGuard.cameraMoved();
  if (region.byUser) mapMovedByUser();
  if (mapScreen.getState().square) mapScreen.setState({ square: squareIn(region.bounds) });
}

export function MapCanvas() {
  const style = useDrawnStyle();
  const styleId = useStore(mapStyle, ({ activeStyleId }) => activeStyleId);
  // The map view looks for satellites as long as it marks the walker, also out of sight.
  const isInFront = useIsFocused();
  const showsUser = useStore(locating, ({ isAllowed }) => isAllowed) && isInFront;
  const isPlanning = useStore(plannerState, ({ planningActive }) => planningActive);
  const isCovered = useStore(
    mapScreen,
    ({ over }) => over !== null && 'kind' in over && over.kind in PANEL_KINDS,
  );
  const isSquareShown = useStore(mapScreen, ({ square }) => square !== null);
  const canMove = !isCovered;
  return (
    <MapView
      ref={holdMap}
      style={styles.map}
      accessibilityLabel="Map of hills"
      mapStyle={style}
      initialView={MAP_START}
      minZoom={MAP_MIN_ZOOM}
      maxZoom={maxZoomOf(styleId)}
      maxBounds={MAP_LIMITS}
      order={MAP_ORDER}
      images={MAP_ICON_IMAGES}
      showsUser={showsUser}
      gestures={{
        pan: canMove,
        zoom: canMove,
        rotate: canMove,
        pitch: canMove,
        // Two quick taps are two points of a route.
        doubleTapZoom: canMove && !isPlanning,
      }}
      onPress={handleMapPress}
      onLongPress={handleMapLongPress}
      onRegionWillChange={handleRegionIsChanging}
      onRegionIsChanging={isSquareShown ? handleRegionIsChanging : undefined}
      onRegionDidChange={(region) => {
        handleRegionIsChanging(region);
        handleRegionDidChange(region);
      }}
      onLoadFailure={fallBackToStreets}
      onRendered={mapHasDrawn}
    >
      <GroundSources />
      <RouteSources />
      <HillSources />
      <WayThereSources />
      <AreaSources />
      <WaypointMarkers />
    </MapView>
  );
}

const PANEL_KINDS = { search: true, fells: true, layers: true, offline: true };

const styles = StyleSheet.create({ map: { flex: 1 } });

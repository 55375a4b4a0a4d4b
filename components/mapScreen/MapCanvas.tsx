import { useIsFocused } from 'expo-router';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { squareIn } from '@/lib/geo';
import { locateState, onMapMovedByUser } from '@/lib/mapScreen/locate';
import {
  handleRegionDidChange,
  MAP_LIMITS,
  MAP_MIN_ZOOM,
  MAP_START,
  setMapHandle,
} from '@/lib/mapScreen/mapCamera';
import { onMapDrawn } from '@/lib/mapScreen/mapLoading';
import { mapScreen, pressGuard } from '@/lib/mapScreen/mapScreen';
import { fallBackToStreets, mapStyle, maxZoomOf } from '@/lib/mapScreen/mapStyle';
import { handleMapLongPress, handleMapPress } from '@/lib/mapScreen/presses';
import { plannerState } from '@/lib/routes/plannerState';
import { MapView } from '@/platform/mapView';
import type { MapRegionChange } from '@/platform/mapView.types';
import {
  AreaSources,
  HillSources,
  LakeAndLandscapeSources,
  MAP_ORDER,
  ParkingAndBusSources,
} from './MapSources';
import { MAP_ICON_IMAGES } from './overlayLayers';
import { RouteSources } from './RouteSources';
import { useVisibleMapStyle } from './useVisibleMapStyle';
import { WaypointMarkers } from './WaypointMarkers';

function handleRegionIsChanging(region: MapRegionChange) {
  pressGuard.cameraMoved();
  if (region.byUser) onMapMovedByUser();
  if (mapScreen.getState().square) mapScreen.setState({ square: squareIn(region.bounds) });
}

export function MapCanvas({ compassRight }: { compassRight: number }) {
  const shown = useVisibleMapStyle();
  const chosenId = useStore(mapStyle, ({ activeStyleId }) => activeStyleId);
  // Only show the user's position while the map is in front. The map view would keep using GPS in the background.
  const isInFront = useIsFocused();
  const showsUser = useStore(locateState, ({ isAllowed }) => isAllowed) && isInFront;
  const isPlanning = useStore(plannerState, ({ planningActive }) => planningActive);
  const isCovered = useStore(
    mapScreen,
    ({ overlay }) => overlay !== null && 'kind' in overlay && overlay.kind in PANEL_KINDS,
  );
  const isSquareShown = useStore(mapScreen, ({ square }) => square !== null);
  const canMove = !isCovered;
  return (
    <MapView
      ref={setMapHandle}
      style={styles.map}
      aria-label="Map of hills"
      mapStyle={shown.document}
      initialView={MAP_START}
      minZoom={MAP_MIN_ZOOM}
      maxZoom={maxZoomOf(chosenId)}
      maxBounds={MAP_LIMITS}
      order={MAP_ORDER}
      images={MAP_ICON_IMAGES}
      showsUser={showsUser}
      compass={{ top: 8, right: compassRight }}
      gestures={{
        pan: canMove,
        zoom: canMove,
        rotate: canMove && !isSquareShown,
        pitch: canMove && !isSquareShown,
        // While the user plans a route, two quick taps add two points.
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
      onRendered={onMapDrawn}
    >
      <LakeAndLandscapeSources style={shown.document} />
      <RouteSources />
      <HillSources styleId={shown.styleId} />
      <ParkingAndBusSources />
      <AreaSources />
      <WaypointMarkers />
    </MapView>
  );
}

const PANEL_KINDS = { search: true, fells: true, layers: true, offline: true };

const styles = StyleSheet.create({ map: { flex: 1 } });

import type { FeatureCollection } from 'geojson';
import { useMemo } from 'react';
import { useStore } from 'zustand';
import { fellLayers, PROGRESS_CLUSTERS, progressLayers, tumpLayers } from '@/components/maps/hillLayers';
import type { Bounds } from '@/lib/geo';
import { boundsToPolygon } from '@/lib/hills/regions';
import { busStopLayer } from '@/lib/mapScreen/busStopLayer';
import { layerSwitches } from '@/lib/mapScreen/layerSwitches';
import { mapCamera } from '@/lib/mapScreen/mapCamera';
import { mapScreen } from '@/lib/mapScreen/mapScreen';
import {
  handleBusStopPress,
  handleFellPress,
  handleLakePress,
  handleParkingPress,
} from '@/lib/mapScreen/presses';
import { privacyZoneLayer, privacyZoneOutlines } from '@/lib/mapScreen/privacyZoneLayer';
import { regionHighlight } from '@/lib/mapScreen/regionHighlight';
import { mapHillFilter } from '@/lib/mapScreen/summitProgress';
import { planNativeLakeLabels } from '@/lib/maps/basemapLabels';
import { SATELLITE } from '@/lib/maps/builtInStyles';
import { BUNDLED_MAP_OVERLAYS } from '@/lib/maps/bundledOverlays';
import { carParksOfFee } from '@/lib/maps/carParks';
import type { MapFeatureCollection, MapFellFeatureCollection } from '@/lib/maps/features';
import { createHillView } from '@/lib/maps/hillsInView';
import { SCARROWDEN_FELL_LABEL_STYLE, SCARROWDEN_SATELLITE_FELL_LABEL_STYLE } from '@/lib/maps/labelStyles';
import { mapData } from '@/lib/maps/mapData';
import { mapOverlays } from '@/lib/maps/overlays';
import type { MapStyle } from '@/lib/maps/style';
import { MapSource } from '@/platform/mapView';
import {
  BUS_STOP_CLUSTERS,
  BUS_STOP_LAYERS,
  LANDSCAPE_LAYERS,
  LANDSCAPE_NAME_LAYERS,
  lakeLayers,
  PARKING_CLUSTERS,
  PARKING_LAYERS,
  PRIVACY_ZONE_LAYERS,
  regionLayers,
  SQUARE_LAYERS,
} from './overlayLayers';

const NOTHING: FeatureCollection = { type: 'FeatureCollection', features: [] };

const ON_LIGHT = {
  fells: fellLayers(SCARROWDEN_FELL_LABEL_STYLE),
  progress: progressLayers(SCARROWDEN_FELL_LABEL_STYLE),
  tumps: tumpLayers(SCARROWDEN_FELL_LABEL_STYLE),
};
const ON_DARK = {
  fells: fellLayers(SCARROWDEN_SATELLITE_FELL_LABEL_STYLE),
  progress: progressLayers(SCARROWDEN_SATELLITE_FELL_LABEL_STYLE),
  tumps: tumpLayers(SCARROWDEN_SATELLITE_FELL_LABEL_STYLE),
};

/** Dark map styles need the same light labels as satellite pictures. */
function useIsDarkGround(styleId: string | null): boolean {
  const name = useStore(mapData, ({ config }) => config?.styles.find(({ id }) => id === styleId)?.name);
  return styleId === SATELLITE || /dark/i.test(name ?? '');
}

interface HillProps {
  /** The style of the map below the hills. */
  styleId: string | null;
}

export function HillSources(props: HillProps) {
  const fells = useStore(mapData, (data) => data.fells);
  return fells && <ShownHills {...props} fells={fells} />;
}

function ShownHills({ styleId, fells }: HillProps & { fells: MapFellFeatureCollection }) {
  // Keep this instance: it returns the same objects for unchanged hills, so the map doesn't draw them again.
  const hills = useMemo(() => createHillView(fells), [fells]);
  const { renderBounds, zoom } = useStore(mapCamera, (camera) => camera.viewport);
  const { hiddenLists, summitedFellKeys, progress } = useStore(mapHillFilter);
  const layers = useIsDarkGround(styleId) ? ON_DARK : ON_LIGHT;
  const view = { bounds: renderBounds, zoom };
  // While the summits are loading, or if they can't be loaded, show all hills rather than none.
  const explored =
    progress && !progress.loading && !progress.error
      ? hills.progress(view, progress.classificationKey, progress.mode, summitedFellKeys)
      : null;
  return (
    <>
      <MapSource
        id="fells"
        data={explored ? NOTHING : hills.shown(view, hiddenLists)}
        layers={layers.fells}
        onPress={handleFellPress}
      />
      <MapSource
        id="summit-progress-fells"
        data={explored ?? NOTHING}
        layers={layers.progress}
        onPress={handleFellPress}
        {...PROGRESS_CLUSTERS}
      />
      <MapSource
        id="fells-tump"
        data={explored ? NOTHING : hills.tumps(view)}
        layers={layers.tumps}
        onPress={handleFellPress}
      />
    </>
  );
}

const CURATED_LAKES = BUNDLED_MAP_OVERLAYS.get('/lake-district-lakes.geojson') as MapFeatureCollection;

export function LakeAndLandscapeSources({ style }: { style: MapStyle | string }) {
  const { lakes, landscapes, landscapeLabels } = useStore(mapOverlays);
  const document = typeof style === 'string' ? null : style;
  return (
    <>
      <MapSource
        id="lakes-source"
        data={lakes ?? NOTHING}
        layers={lakeLayers(planNativeLakeLabels(document, CURATED_LAKES, lakes))}
        onPress={handleLakePress}
      />
      <MapSource id="official-landscapes" data={landscapes ?? NOTHING} layers={LANDSCAPE_LAYERS} />
      <MapSource
        id="official-landscape-labels"
        data={landscapeLabels ?? NOTHING}
        layers={LANDSCAPE_NAME_LAYERS}
      />
    </>
  );
}

export function ParkingAndBusSources() {
  const { showParking, showBusStops, parkingFeeFilter } = useStore(layerSwitches);
  const parking = useStore(mapOverlays, (overlays) => overlays.parking);
  const stops = useStore(busStopLayer, (layer) => layer.stops);
  const carParks = useMemo(
    () => parking && carParksOfFee(parking, parkingFeeFilter),
    [parking, parkingFeeFilter],
  );
  return (
    <>
      <MapSource
        id="parking-source"
        data={(showParking && carParks) || NOTHING}
        layers={PARKING_LAYERS}
        onPress={handleParkingPress}
        {...PARKING_CLUSTERS}
      />
      <MapSource
        id="bus-stops-source"
        data={showBusStops ? stops : NOTHING}
        layers={BUS_STOP_LAYERS}
        onPress={handleBusStopPress}
        {...BUS_STOP_CLUSTERS}
      />
    </>
  );
}

const boxOf = ([west, south, east, north]: Bounds): FeatureCollection => ({
  type: 'FeatureCollection',
  features: [boundsToPolygon([west, south], [east, north])],
});

/** Outlines of areas: the selected download, privacy zones and a highlighted region. */
export function AreaSources() {
  const square = useStore(mapScreen, (screen) => screen.square);
  const showsZones = useStore(layerSwitches, (switches) => switches.showPrivacyZones);
  const zones = useStore(privacyZoneLayer, (layer) => layer.zones);
  const { outline, colour } = useStore(regionHighlight);
  return (
    <>
      <MapSource id="offline-area-selection" data={square ? boxOf(square) : NOTHING} layers={SQUARE_LAYERS} />
      <MapSource
        id="privacy-zones-source"
        data={showsZones ? privacyZoneOutlines(zones) : NOTHING}
        layers={PRIVACY_ZONE_LAYERS}
      />
      <MapSource id="region-highlight" data={outline ?? NOTHING} layers={regionLayers(colour)} />
    </>
  );
}

/** The order in which the sources are drawn, from bottom to top. The order in which they are added doesn't matter. */
export const MAP_ORDER = [
  'offline-area-selection',
  'privacy-zones-source',
  'lakes-source',
  'official-landscapes',
  'official-landscape-labels',
  'saved-routes-overlay',
  'planned-route',
  'direct-route-legs',
  'route-direction',
  'auto-routes',
  'fells',
  'summit-progress-fells',
  'fells-tump',
  'parking-source',
  'bus-stops-source',
  // Above the hills and car parks, because suggested routes often start at one.
  'auto-route-markers',
  'auto-route-starts',
  'region-highlight',
];

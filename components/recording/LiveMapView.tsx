import Navigation from 'lucide-react-native/icons/navigation';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CLASSIFICATION_ICON_IMAGES } from '@/components/maps/hillLayers';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { LngLat } from '@/lib/geo';
import { useOfflineMapStyle } from '@/lib/offline/savedAreas';
import { lastSafeTrackPoint, safeLngLatLine } from '@/lib/recording/points';
import type { TrackPoint } from '@/lib/recording/types';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { MapView } from '@/platform/mapView';
import type { MapHandle } from '@/platform/mapView.types';
import { loadRecorderMap } from '@/tasks/recorderMap';
import { LiveMapLoading } from './LiveMapLoading';
import {
  FellSource,
  LIVE_MAP_ORDER,
  PlannedRouteSources,
  PositionSources,
  SummitSource,
  TrackSources,
} from './LiveMapSources';
import { FALLBACK_DARK_RASTER_STYLE } from './liveMapLayers';
import { useFollowCamera } from './useFollowCamera';
import { useMapReady } from './useMapReady';
import type { LiveMapProps } from './viewTypes';

const WITHOUT_PLACE: LngLat = [-2.9, 54.4];

/** The user's position: the newest recorded point, or the newest estimated one if nothing was recorded. */
function newestPlace(points: readonly TrackPoint[], pointCount: number): LngLat | null {
  const track = points.slice(0, pointCount);
  const point = lastSafeTrackPoint(track, false) ?? lastSafeTrackPoint(track);
  return point && [point.lng, point.lat];
}

/** Keeps the last value while the map is hidden, to avoid needless updates. */
function useWhileVisible<Value>(value: Value, visible: boolean): Value {
  const [shown, setShown] = useState(value);
  if (visible && shown !== value) setShown(value);
  return visible ? value : shown;
}

export function LiveMapView(props: LiveMapProps) {
  const { points, color, plannedRoute, offlinePacks, visible } = props;
  const pointCount = useWhileVisible(props.pointCount, visible);
  const position = newestPlace(points, pointCount);
  const plannedLine = safeLngLatLine(plannedRoute?.line);
  const anchor = position ?? plannedLine[0];
  const chosen = { styleId: props.mapStyleId, document: props.mapStyle ?? FALLBACK_DARK_RASTER_STYLE };
  const { document, pack } = useOfflineMapStyle(offlinePacks, chosen, anchor ? [anchor, anchor] : null);
  // Memoised by hand, because the React compiler would convert the style to text at every fix.
  const styleText = useMemo(() => JSON.stringify(document), [document]);
  const map = useRef<MapHandle>(null);
  const [isReady, setReady] = useMapReady(styleText, visible);
  const camera = useFollowCamera(map, position, visible);
  // If the walk began without signal, the map may still be missing.
  useEffect(() => {
    if (visible) void loadRecorderMap();
  }, [visible]);
  const [initialView] = useState({ center: anchor ?? WITHOUT_PLACE, zoom: pack ? 14 : 15 });

  return (
    <View style={styles.panel}>
      <View style={[styles.fill, !isReady && styles.hidden]} onTouchStart={camera.release}>
        <MapView
          ref={map}
          mapStyle={document}
          initialView={initialView}
          images={CLASSIFICATION_ICON_IMAGES}
          order={LIVE_MAP_ORDER}
          asTexture
          onRegionWillChange={camera.regionChanged}
          onRegionDidChange={camera.regionChanged}
          onRendered={() => {
            if (isReady) return;
            setReady();
            camera.settle();
          }}
          aria-label="Live recording map"
          style={styles.fill}
        >
          <FellSource fells={props.fells} />
          <SummitSource fells={props.summitedFells} />
          <PlannedRouteSources route={plannedRoute} />
          <TrackSources points={points} pointCount={pointCount} color={color} />
          <PositionSources position={position} headingBearing={props.headingBearing} color={color} />
        </MapView>
      </View>
      {!isReady && <LiveMapLoading color={color} />}
      {isReady && plannedLine.length > 1 && (
        <View style={styles.legend}>
          <View style={styles.dashes} />
          <Text style={styles.legendText}>Planned route</Text>
        </View>
      )}
      {isReady && (
        <Press
          aria-label="Centre recording map on my location"
          aria-pressed={camera.following}
          onPress={camera.follow}
          style={styles.centre}
        >
          <Navigation size={24} color={camera.following ? colours.leaf : colours.muted} />
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: CHARCOAL },
  fill: { flex: 1 },
  hidden: { opacity: 0 },
  legend: {
    position: 'absolute',
    top: 12,
    left: 12,
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 18,
    backgroundColor: 'rgba(17,17,17,0.88)',
    pointerEvents: 'none',
  },
  dashes: { width: 22, borderTopWidth: 3, borderStyle: 'dashed', borderColor: colours.lilac },
  legendText: { color: colours.text, fontSize: 14, fontWeight: '600' },
  centre: {
    position: 'absolute',
    top: 12,
    right: 12,
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.14)',
    backgroundColor: 'rgba(17,17,17,0.92)',
  },
});

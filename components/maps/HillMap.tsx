import type { FeatureCollection } from 'geojson';
import Download from 'lucide-react-native/icons/download';
import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import { type ReactNode, useRef, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { MapFellFeature } from '@/lib/maps/features';
import type { Bounds, LngLat } from '@/lib/maps/geo';
import {
  NATIVE_FELL_TIERS,
  SCARROWDEN_FELL_LABEL_STYLE,
  SCARROWDEN_SATELLITE_FELL_LABEL_STYLE,
} from '@/lib/maps/labelStyles';
import type { MapContent } from '@/lib/maps/mapCache';
import { nearestPressedPointFeature } from '@/lib/maps/points';
import { CHARCOAL } from '@/lib/ui/theme';
import { MapSource, MapView } from '@/platform/mapView';
import type { MapFeaturePress, MapHandle } from '@/platform/mapView.types';
import { HillCard } from './HillCard';
import { HILL_PICTURES, hillLayers } from './hillLayers';
import { MapStatusBar } from './MapStatusBar';
import { MapText } from './MapText';
import { MapWaiting } from './MapWaiting';
import { SavedAreasCard } from './SavedAreasCard';
import { useLocate } from './useLocate';
import { useMapStyle } from './useMapStyle';
import { useSavedAreas } from './useSavedAreas';

const START: LngLat = [-3.088, 54.46];
const CAMERA_LIMITS: Bounds = [-12.5, 49.5, 2, 61.5];

const ON_LIGHT = hillLayers('hills-', NATIVE_FELL_TIERS, SCARROWDEN_FELL_LABEL_STYLE);
// Dark ground takes the same light names as satellite pictures.
const ON_DARK = hillLayers('hills-', NATIVE_FELL_TIERS, SCARROWDEN_SATELLITE_FELL_LABEL_STYLE);

/** What the map draws of a hill, and the key to the rest. */
const hillPoints = ({ features }: MapContent['fells']): FeatureCollection => ({
  type: 'FeatureCollection',
  features: features.map(({ geometry, properties: { slug, name, metres, displayClass } }) => ({
    type: 'Feature',
    geometry,
    properties: { slug, name, metres, displayClass },
  })),
});

interface Props {
  data: MapContent;
  chosenStyleId: string | null;
}

export function HillMap({ data, chosenStyleId }: Props) {
  const { top } = useSafeAreaInsets();
  const map = useRef<MapHandle>(null);
  const [view, setView] = useState<Bounds>([...START, ...START]);
  const [shown, setShown] = useState<MapFellFeature | 'areas' | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const { areas, hillPages } = useSavedAreas();
  const { published, mapStyle, choose } = useMapStyle(data.config, chosenStyleId, areas, view);
  const { showsUser, locate, isLocating } = useLocate(map);
  const points = hillPoints(data.fells);
  const isDark = /dark/i.test(published?.name ?? '');
  const layers = isDark ? ON_DARK : ON_LIGHT;

  function showHill({ lngLat, features }: MapFeaturePress) {
    const slug = nearestPressedPointFeature(features, lngLat)?.properties?.slug;
    setShown(data.fells.features.find(({ properties }) => properties.slug === slug) ?? null);
  }

  return (
    <View style={styles.screen}>
      {hasFailed ? (
        <MapWaiting onRetry={() => setFailed(false)} />
      ) : (
        <MapStatusBar styleId={published?.id} isOverDark={isDark || !mapStyle} />
      )}
      {mapStyle && !hasFailed && (
        <MapView
          ref={map}
          style={styles.map}
          accessibilityLabel="Map of hills"
          mapStyle={mapStyle}
          initialView={{ center: START, zoom: 11 }}
          minZoom={5}
          maxZoom={16.5}
          maxBounds={CAMERA_LIMITS}
          images={HILL_PICTURES}
          showsUser={showsUser}
          onPress={() => setShown(null)}
          onRegionDidChange={({ bounds }) => setView(bounds)}
          onLoadFailure={() => setFailed(true)}
        >
          <MapSource id="hills" data={points} layers={layers} onPress={showHill} />
        </MapView>
      )}
      <View style={[styles.styles, { top: top + 10 }]} accessibilityRole="tablist">
        {data.config.styles.map(({ id, name }) => (
          <Pressable
            key={id}
            accessibilityRole="tab"
            accessibilityState={{ selected: id === published?.id }}
            onPress={() => choose(id)}
            style={[styles.style, id === published?.id && styles.chosen]}
          >
            <MapText style={styles.styleName}>{name}</MapText>
          </Pressable>
        ))}
      </View>
      <View style={[styles.buttons, { top: top + 10 }]}>
        <RoundButton label="Centre map on my location" isOff={isLocating} onPress={locate}>
          <LocateFixed size={22} color={isLocating ? '#64748b' : '#f1f5f9'} />
        </RoundButton>
        <RoundButton label="Maps without signal" onPress={() => setShown('areas')}>
          <Download size={22} color="#f1f5f9" />
        </RoundButton>
      </View>
      {shown === 'areas' && published && (
        <SavedAreasCard
          map={map}
          data={data}
          styleId={published.id}
          areas={areas}
          hillPages={hillPages}
          onClose={() => setShown(null)}
        />
      )}
      {shown && shown !== 'areas' && <HillCard hill={shown} onClose={() => setShown(null)} />}
    </View>
  );
}

interface RoundButtonProps {
  label: string;
  isOff?: boolean;
  onPress: () => void;
  children: ReactNode;
}

const RoundButton = ({ label, isOff, onPress, children }: RoundButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={isOff}
    onPress={onPress}
    style={styles.button}
  >
    {children}
  </Pressable>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: CHARCOAL },
  map: { flex: 1 },
  styles: { position: 'absolute', left: 10, right: 66, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  style: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 22,
    backgroundColor: CHARCOAL,
  },
  chosen: { backgroundColor: '#5d7a52' },
  styleName: { color: '#f1f5f9', fontSize: 14, fontWeight: '600' },
  buttons: { position: 'absolute', right: 10, gap: 10 },
  button: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: CHARCOAL,
  },
});

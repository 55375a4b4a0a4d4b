import { useRouter } from 'expo-router';
import MapIcon from 'lucide-react-native/icons/map';
import Mountain from 'lucide-react-native/icons/mountain';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePageWidth } from '@/components/ui/Page';
import { Press } from '@/components/ui/Press';
import { WEB_BASE_URL } from '@/lib/api/address';
import { authenticatedMediaSource } from '@/lib/api/media';
import type { LngLat } from '@/lib/geo';
import { activityMapUrl, previewMapUrl, routeMapLabel } from '@/lib/maps/staticMaps';
import { Picture } from '@/platform/picture';
import { MapText } from './MapText';
import { RouteFallbackThumbnail } from './RouteFallbackThumbnail';
import { useMapPicture } from './useMapPicture';

export interface StaticMapProps {
  lngLatPoints: LngLat[];
  /** The recorded sections. Two or more mean that the track has gaps. */
  lngLatSegments?: LngLat[][];
  color?: string;
  height?: number;
  distanceM?: number | null;
  fells?: unknown[];
  /** Never reacts to taps. */
  static?: boolean;
  /** The saved activity whose picture is shown. A tap opens the activity on the map. */
  activityId?: string | number;
  borderRadius?: number;
  noMargin?: boolean;
  viewportWidth?: number;
  accessibilityLabel?: string;
  token?: string | null;
  cameraFrame?: 'default' | 'activity-detail';
}

/**
 * Shows the service's picture of a route. While it loads, or if it can't be loaded, the phone's own drawing is shown.
 */
export function MapboxStaticImage(props: StaticMapProps) {
  const { lngLatPoints: points, lngLatSegments: segments = [], color = '#f97316', height = 230 } = props;
  const { fells = [], borderRadius = 0, noMargin = false, token, cameraFrame = 'default' } = props;
  const pageWidth = usePageWidth();
  const activityId = String(props.activityId ?? '').trim();
  const label = props.accessibilityLabel || routeMapLabel(props.distanceM, fells.length);
  const box = [styles.box, { height, borderRadius }, !noMargin && styles.margin];
  const thumbnail = (
    <RouteFallbackThumbnail points={points} segments={segments} color={color} height={height} />
  );

  if (points.length < 2) {
    return <MapPlaceholder height={height} borderRadius={borderRadius} label={label} />;
  }
  if (segments.length >= 2 && !activityId) {
    return (
      <View
        accessible
        role="img"
        aria-label={`${label}. GPS signal gaps; ${segments.length} recorded sections.`}
        style={box}
      >
        {thumbnail}
        <View style={[styles.badge, styles.lowerLeft]}>
          <MapText style={styles.badgeText}>GPS signal gaps · {segments.length} sections</MapText>
        </View>
      </View>
    );
  }
  const size = { width: props.viewportWidth ?? pageWidth, height };
  const address = activityId
    ? activityMapUrl(activityId, { ...size, isDetail: cameraFrame === 'activity-detail' })
    : previewMapUrl(points, color, size);
  return (
    <LoadedPicture
      // A different picture needs its own loading state.
      key={address}
      source={{
        ...authenticatedMediaSource(address, token, WEB_BASE_URL),
        // An activity's track can change while its address stays the same.
        ...(activityId !== '' && { cacheKey: `${address} ${props.distanceM ?? ''} ${points.length}` }),
      }}
      activityId={props.static ? '' : activityId}
      label={label}
      style={box}
      thumbnail={thumbnail}
      failed={
        <MapPlaceholder height={height} borderRadius={borderRadius} label={label}>
          {thumbnail}
        </MapPlaceholder>
      }
    />
  );
}

interface LoadedPictureProps {
  source: { uri: string; headers?: Record<string, string>; cacheKey?: string };
  /** The activity that a tap opens. If empty, the picture doesn't react to taps. */
  activityId: string;
  label: string;
  style: object;
  thumbnail: ReactNode;
  failed: ReactNode;
}

function LoadedPicture({ source, activityId, label, style, thumbnail, failed }: LoadedPictureProps) {
  const router = useRouter();
  const { state, picture } = useMapPicture();
  if (state === 'failed') return failed;
  const content = (
    <>
      {state === 'loading' && <View style={styles.fill}>{thumbnail}</View>}
      <Picture source={source} style={styles.fill} {...picture} />
    </>
  );
  if (activityId === '') {
    return (
      <View accessible role="img" aria-label={label} style={style}>
        {content}
      </View>
    );
  }
  return (
    <Press
      aria-label={label}
      accessibilityHint="Opens this route on the interactive map"
      onPress={() => router.push({ pathname: '/(tabs)/map', params: { loadActivityId: activityId } })}
      style={style}
    >
      {content}
      <View style={[styles.badge, styles.lowerRight]}>
        <MapIcon size={12} color="#93c5fd" />
        <MapText style={[styles.badgeText, styles.link]}>View on Map</MapText>
      </View>
    </Press>
  );
}

interface PlaceholderProps {
  height: number;
  borderRadius: number;
  label: string;
  children?: ReactNode;
}

function MapPlaceholder({ height, borderRadius, label, children }: PlaceholderProps) {
  return (
    <View
      accessible
      role="img"
      aria-label={`${label}. Map preview unavailable.`}
      style={[styles.box, { height, borderRadius }]}
    >
      {children ?? (
        <>
          <Mountain size={26} color="#64748b" />
          <MapText style={styles.unavailable}>Map preview unavailable</MapText>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden', alignItems: 'center', justifyContent: 'center', backgroundColor: '#111111' },
  margin: { marginBottom: 12 },
  fill: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  badge: {
    position: 'absolute',
    bottom: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 9,
    paddingVertical: 5,
    borderRadius: 10,
    backgroundColor: 'rgba(17,17,17,0.82)',
  },
  lowerLeft: { left: 8 },
  lowerRight: { right: 8 },
  badgeText: { fontSize: 11, fontWeight: '600', color: '#e2e8f0' },
  link: { color: '#93c5fd' },
  unavailable: { marginTop: 6, fontSize: 12, color: '#94a3b8' },
});

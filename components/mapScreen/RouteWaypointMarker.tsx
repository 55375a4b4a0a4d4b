import { StyleSheet, View } from 'react-native';
import { ClassificationIcon } from '@/components/hills/ClassificationIcon';
import { Text } from '@/components/ui/Text';
import {
  FELL_WAYPOINT_BACKPLATE_COLOR,
  FELL_WAYPOINT_RING_GAP_PX,
  getFellWaypointRingSize,
  NATIVE_FELL_TIERS,
} from '@/lib/maps/labelStyles';
import { routeWaypointMarkerLabel } from '@/lib/routes/waypointMarkers';

const FINISH = '#ef4444';
const BETWEEN = '#334155';
const UNKNOWN_RING_PX = 30;

/** The size of a ring that fits around the hill's own mark on the map. */
function ringSize(metres: number | undefined): number {
  const tier = NATIVE_FELL_TIERS.find(
    ({ topsOnly, minH, maxH }) => !topsOnly && metres && metres > minH && metres <= maxH,
  );
  return tier ? getFellWaypointRingSize(tier.sz) : UNKNOWN_RING_PX;
}

interface Props {
  index: number;
  total: number;
  /** The colour of the first marker and of the route's line. */
  startColor: string;
  isLoop: boolean;
  isFell?: boolean;
  /** Metres. */
  fellHeight?: number;
  classification?: string;
}

/** A numbered dot. At a hill, it's the icon of the hill's list in a ring, with the number at the edge. */
export function RouteWaypointMarker(props: Props) {
  const { index, total, startColor, isLoop, isFell, fellHeight, classification } = props;
  const label = routeWaypointMarkerLabel(index, total, isLoop);
  const isFinish = !isLoop && total > 1 && index === total - 1;
  const colour = isFinish ? FINISH : index === 0 ? startColor : BETWEEN;
  if (!isFell) {
    return (
      <View style={[styles.dot, index === 0 && isLoop && styles.large, { backgroundColor: colour }]}>
        <Text style={[styles.label, label.length > 2 && styles.small]}>{label}</Text>
      </View>
    );
  }
  const size = ringSize(fellHeight);
  return (
    <View style={styles.room}>
      <View style={[styles.ring, { width: size, height: size, borderRadius: size / 2, borderColor: colour }]}>
        <ClassificationIcon
          classification={classification || 'wainwright'}
          size={Math.max(16, size - FELL_WAYPOINT_RING_GAP_PX)}
        />
      </View>
      <View style={[styles.badge, { backgroundColor: colour }]}>
        <Text style={[styles.label, styles.small]}>{label}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  dot: {
    width: 30,
    height: 30,
    borderRadius: 15,
    borderWidth: 2.5,
    borderColor: 'rgba(255,255,255,0.94)',
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0 1px 5px rgba(0,0,0,0.45)',
  },
  large: { width: 36, height: 36, borderRadius: 18 },
  label: { color: '#ffffff', fontSize: 12, lineHeight: 15, fontWeight: '800' },
  small: { fontSize: 9, lineHeight: 12 },
  // Room for the badge, which extends beyond the ring.
  room: { padding: 8 },
  ring: {
    borderWidth: 3,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: FELL_WAYPOINT_BACKPLATE_COLOR,
  },
  badge: {
    position: 'absolute',
    top: 0,
    right: 0,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 4,
    borderRadius: 9,
    borderWidth: 1.5,
    borderColor: '#ffffff',
    alignItems: 'center',
    justifyContent: 'center',
  },
});

import Flag from 'lucide-react-native/icons/flag';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { RouteGuide } from '@/lib/guides/routeGuide';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL, CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

interface Props {
  waypoints: RouteGuide['waypoints'];
  accent: string;
}

/** The waypoints of a route in order, with a flag at each end. */
export function Waypoints({ waypoints, accent }: Props) {
  return waypoints.map(({ name, dist, notes }, index) => {
    const isEnd = index === 0 || index === waypoints.length - 1;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: a round walk ends where it starts, so names can repeat.
      <View key={index} style={styles.row}>
        <View style={styles.line}>
          <View style={[styles.marker, isEnd && { backgroundColor: accent }]}>
            {isEnd ? (
              <Flag size={14} color={CHARCOAL} fill={CHARCOAL} />
            ) : (
              <Text maxFontSizeMultiplier={1.2} style={styles.number}>
                {index}
              </Text>
            )}
          </View>
          {index < waypoints.length - 1 && <View style={styles.way} />}
        </View>
        <View style={styles.card}>
          <View style={styles.head}>
            <Text style={styles.name}>{name}</Text>
            <Text style={[styles.dist, { color: accent, backgroundColor: withOpacity(accent, 0.12) }]}>
              {dist}
            </Text>
          </View>
          {notes !== '' && <Text style={styles.notes}>{notes}</Text>}
        </View>
      </View>
    );
  });
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, marginBottom: -12 },
  line: { alignItems: 'center' },
  marker: {
    width: 30,
    height: 30,
    marginTop: 10,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: CHARCOAL_ELEVATED,
  },
  number: { color: colours.soft, fontSize: 14, fontWeight: '700' },
  way: { flex: 1, width: 2, backgroundColor: 'rgba(255,255,255,0.1)' },
  card: { flex: 1, gap: 5, marginBottom: 12, padding: 13, borderRadius: 14, backgroundColor: CHARCOAL_CARD },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  name: { flexShrink: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  dist: {
    flexShrink: 0,
    maxWidth: '50%',
    minHeight: 24,
    overflow: 'hidden',
    paddingHorizontal: 9,
    borderRadius: 12,
    fontSize: 13,
    lineHeight: 24,
    fontWeight: '700',
  },
  notes: { color: colours.muted, fontSize: 15, lineHeight: 21 },
});

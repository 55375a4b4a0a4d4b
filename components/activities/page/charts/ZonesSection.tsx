import { use } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { HEART_RATE_ZONES } from '@/lib/ui/dataColours';
import { colours } from '@/lib/ui/theme';
import type { PageProps } from '../useActivityPage';

/** Room for "120–140 bpm" on one line. */
const RANGE_WIDTH = 78;

/** How much of the time the walker spent in each heart-rate zone. */
export function ZonesSection({ parts }: PageProps) {
  const fontScale = Math.min(useWindowDimensions().fontScale, use(FontScaleLimit) ?? Infinity);
  const shares = parts.gpx?.hrZones ?? {};
  const zones = HEART_RATE_ZONES.map((zone) => ({ ...zone, share: shares[zone.key] ?? 0 }));
  const reached = zones.filter(({ share }) => share > 0);
  if (reached.length === 0) return null;
  return (
    <Card title="Zone distribution">
      <View aria-hidden style={styles.stack}>
        {reached.map(({ key, share, colour }) => (
          <View key={key} style={{ flexGrow: share, backgroundColor: colour }} />
        ))}
      </View>
      {zones.map(({ key, label, range, colour, share }) => (
        <View key={key} accessible style={styles.row}>
          <View style={[styles.square, { backgroundColor: colour }]} />
          <Text style={styles.label}>{label}</Text>
          <Text style={[styles.range, { minWidth: RANGE_WIDTH * fontScale }]}>{range}</Text>
          <View style={styles.track}>
            <View style={[styles.fill, { width: `${share}%`, backgroundColor: withOpacity(colour, 0.75) }]} />
          </View>
          <Text style={[styles.share, share > 0 && { color: colours.soft }]}>{share}%</Text>
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  stack: { height: 6, flexDirection: 'row', gap: 1, overflow: 'hidden', borderRadius: 3 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  square: { width: 8, height: 8, borderRadius: 2 },
  label: { minWidth: 20, color: colours.text, fontSize: 13, fontWeight: '700' },
  range: { flex: 1, color: colours.muted, fontSize: 13 },
  track: { flex: 2, minWidth: 40, height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.06)' },
  fill: { height: 4, borderRadius: 2 },
  share: {
    minWidth: 38,
    color: colours.muted,
    fontSize: 13,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
});

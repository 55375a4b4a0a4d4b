import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { formatPace } from '@/lib/recording/figureTexts';
import { withOpacity } from '@/lib/ui/colour';
import { formatTime } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import type { RecordingPhaseProps } from './viewTypes';

export function SplitsTab(props: RecordingPhaseProps) {
  const { selectedType, splits, distanceM, lastKm, paceSecPerKm } = props;
  return (
    <Card>
      <View style={styles.row}>
        <Text style={styles.head}>KM</Text>
        <Text style={styles.head}>Pace</Text>
        <Text style={[styles.head, styles.last]}>Time</Text>
      </View>
      {splits.length === 0 && <Text style={styles.hint}>Keep going — your first split appears at 1 km</Text>}
      {[...splits].reverse().map(({ km, paceSecPerKm, elapsedAtSplit }, index) => (
        <SplitRow
          key={km}
          km={String(km)}
          pace={formatPace(paceSecPerKm)}
          end={formatTime(elapsedAtSplit)}
          accent={index === 0 ? selectedType.color : undefined}
        />
      ))}
      {distanceM > 0 && <SplitRow km={`~${lastKm + 1}`} pace={formatPace(paceSecPerKm)} end="in progress" />}
    </Card>
  );
}

interface SplitRowProps {
  km: string;
  pace: string;
  end: string;
  /** A colour to highlight the newest split. */
  accent?: string;
}

function SplitRow({ km, pace, end, accent }: SplitRowProps) {
  const colour = accent && { color: accent };
  return (
    <View style={[styles.row, styles.split, accent && { backgroundColor: withOpacity(accent, 0.1) }]}>
      <View style={styles.km}>
        <Text style={[styles.value, colour]}>{km}</Text>
        {accent && <View style={[styles.dot, { backgroundColor: accent }]} />}
      </View>
      <Text style={[styles.value, styles.cell, colour]}>
        {pace}
        <Text style={styles.unit}>/km</Text>
      </Text>
      <Text style={[styles.time, styles.cell, styles.last]}>{end}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10 },
  split: { minHeight: 48, borderRadius: 12 },
  head: {
    flex: 1,
    color: colours.muted,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1,
    textTransform: 'uppercase',
  },
  last: { textAlign: 'right' },
  hint: { padding: 10, color: colours.soft, fontSize: 15, lineHeight: 21 },
  km: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 7, height: 7, borderRadius: 4 },
  cell: { flex: 1 },
  value: { color: colours.text, fontSize: 20, fontWeight: '800', fontVariant: ['tabular-nums'] },
  unit: { color: colours.muted, fontSize: 13, fontWeight: '500' },
  time: { color: colours.text, fontSize: 17, fontWeight: '600', fontVariant: ['tabular-nums'] },
});

import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { ActivityHeartRate } from '@/lib/activities/gpxStats';
import { getHeartRateColour } from '@/lib/ui/dataColours';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

interface Props {
  heartRate: ActivityHeartRate;
  /** Added to the labels where no title explains them, such as " HR". */
  labelSuffix?: string;
}

export function HeartRateFigures({ heartRate: { avg, max, min }, labelSuffix = '' }: Props) {
  const figures = [
    { label: `Avg${labelSuffix}`, bpm: avg, colour: getHeartRateColour(avg) },
    { label: `Max${labelSuffix}`, bpm: max, colour: getHeartRateColour(max) },
    { label: `Min${labelSuffix}`, bpm: min, colour: colours.muted },
  ];
  return (
    <View style={styles.row}>
      {figures.map(({ label, bpm, colour }) => (
        <View key={label} accessible style={styles.figure}>
          <Text style={styles.label}>{label}</Text>
          <Text style={[styles.value, { color: colour }]}>{roundHalfUp(bpm)} bpm</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  figure: { flexGrow: 1, gap: 2 },
  label: { color: colours.muted, fontSize: 12, letterSpacing: 0.6, textTransform: 'uppercase' },
  value: { fontSize: 16, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

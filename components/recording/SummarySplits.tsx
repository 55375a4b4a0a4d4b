import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { formatPace } from '@/lib/recording/figureTexts';
import type { KmSplit } from '@/lib/recording/types';
import { formatTime } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

export function SummarySplits({ splits }: { splits: readonly KmSplit[] }) {
  return (
    <Card title="Splits" isCapital>
      {splits.map(({ km, paceSecPerKm, elapsedAtSplit }) => (
        <View key={km} style={styles.row}>
          <Text style={[styles.cell, styles.km]}>KM {km}</Text>
          <Text style={[styles.cell, styles.pace]}>{formatPace(paceSecPerKm)}/km</Text>
          <Text style={[styles.cell, styles.time]}>{formatTime(elapsedAtSplit)}</Text>
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
  cell: { flex: 1, fontSize: 16, fontVariant: ['tabular-nums'] },
  km: { color: colours.soft, fontWeight: '600' },
  pace: { color: colours.text, fontWeight: '800' },
  time: { color: colours.text, textAlign: 'right' },
});

import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { StatMonthBucket } from '@/lib/account/statistics';
import { colours } from '@/lib/ui/theme';

const TALLEST = 64;
const SHORTEST = 4;
const EMPTY = 2;

/** One bar for each month. Older ones are fainter. */
export function BarChart({ months, colour }: { months: StatMonthBucket[]; colour: string }) {
  const max = Math.max(1, ...months.map(({ value }) => value));
  return (
    <View style={styles.chart}>
      {months.map(({ key, label, value, display }, at) => (
        <View key={key} accessible aria-label={`${label}: ${display || '0'}`} style={styles.month}>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={[styles.value, { color: colour }]}>
            {display}
          </Text>
          <View
            style={[
              styles.bar,
              value > 0
                ? {
                    height: Math.max((value / max) * TALLEST, SHORTEST),
                    backgroundColor: colour,
                    opacity: 0.5 + (at / months.length) * 0.5,
                  }
                : styles.empty,
            ]}
          />
          <Text maxFontSizeMultiplier={1.2} style={styles.label}>
            {label}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', alignItems: 'flex-end', gap: 4, minHeight: 110 },
  month: { flex: 1, alignItems: 'center', gap: 4 },
  value: { fontSize: 11, fontWeight: '700' },
  bar: { width: '75%', borderRadius: 4 },
  empty: { height: EMPTY, backgroundColor: 'rgba(255,255,255,0.1)' },
  label: { color: colours.muted, fontSize: 11, fontWeight: '600' },
});

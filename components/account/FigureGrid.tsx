import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface GridFigure {
  label: string;
  value: string;
  /** "#rrggbb". */
  colour: string;
  icon: ReactNode;
}

/** Two figures per row. A single last one fills its row. */
export function FigureGrid({ figures }: { figures: (GridFigure | false | null)[] }) {
  return (
    <View style={styles.grid}>
      {figures
        .filter((figure) => figure !== false && figure !== null)
        .map(({ label, value, colour, icon }) => (
          <View key={label} accessible style={styles.cell}>
            <View style={[styles.icon, { backgroundColor: withOpacity(colour, 0.14) }]}>{icon}</View>
            <View style={styles.texts}>
              <Text
                numberOfLines={1}
                adjustsFontSizeToFit
                maxFontSizeMultiplier={1.3}
                style={[styles.value, { color: colour }]}
              >
                {value}
              </Text>
              <Text maxFontSizeMultiplier={1.2} style={styles.label}>
                {label}
              </Text>
            </View>
          </View>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  cell: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  icon: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
  texts: { flex: 1, gap: 1 },
  value: { fontSize: 20, fontWeight: '800', fontVariant: ['tabular-nums'] },
  label: { color: colours.muted, fontSize: 12, fontWeight: '600', textTransform: 'uppercase' },
});

import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { ActivityDetail } from '@/lib/activities/activityDetail';
import { heroStats } from '@/lib/activities/pageFacts';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { LARGE_FONT_SCALE } from './largeText';

export function MainFigures({ activity }: { activity: ActivityDetail }) {
  const isLarge = useWindowDimensions().fontScale >= LARGE_FONT_SCALE;
  const figures = heroStats(activity);
  if (figures.length === 0) return null;
  return (
    <View style={styles.row}>
      {figures.map(({ label, value }) => (
        <View key={label} accessible style={[styles.figure, isLarge && styles.half]}>
          <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8} style={styles.value}>
            {value}
          </Text>
          <Text numberOfLines={1} style={styles.label}>
            {label}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: CHARCOAL_BORDER,
  },
  figure: { flex: 1, alignItems: 'center', gap: 1, paddingVertical: 12 },
  half: { flexBasis: '50%' },
  value: { color: colours.text, fontSize: 20, fontWeight: '800', fontVariant: ['tabular-nums'] },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
});

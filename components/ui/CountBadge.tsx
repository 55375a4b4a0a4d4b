import { StyleSheet, View } from 'react-native';
import { textOn } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  count: number | string;
  colour?: string;
}

/** How much is new, beside what it belongs to. */
export const CountBadge = ({ count, colour = colours.leaf }: Props) => (
  <View style={[styles.badge, { backgroundColor: colour }]}>
    <Text maxFontSizeMultiplier={1.2} style={[styles.count, { color: textOn(colour) }]}>
      {count}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  badge: { minWidth: 20, alignItems: 'center', paddingHorizontal: 6, paddingVertical: 1, borderRadius: 10 },
  count: { fontSize: 12, fontWeight: '800', fontVariant: ['tabular-nums'] },
});

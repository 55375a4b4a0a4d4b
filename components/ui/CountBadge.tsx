import { StyleSheet, View } from 'react-native';
import { textColourOn } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

/** The number of new items, next to a label. */
export const CountBadge = ({ count }: { count: number | string }) => (
  <View style={[styles.badge, { backgroundColor: colours.leaf }]}>
    <Text maxFontSizeMultiplier={1.2} style={[styles.count, { color: textColourOn(colours.leaf) }]}>
      {count}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  badge: { minWidth: 20, alignItems: 'center', paddingHorizontal: 6, paddingVertical: 1, borderRadius: 10 },
  count: { fontSize: 12, fontWeight: '800', fontVariant: ['tabular-nums'] },
});

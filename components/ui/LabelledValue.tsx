import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  label: string;
  value: string;
  colour: string;
}

// With a much larger font, some figures in a row would have to shrink and others wouldn't.
const ONE_LINE = { numberOfLines: 1, adjustsFontSizeToFit: true, maxFontSizeMultiplier: 1.2 };

/** A value above its label, for use in a row of several. */
export function LabelledValue({ label, value, colour }: Props) {
  return (
    <View accessible style={styles.figure}>
      <Text {...ONE_LINE} style={[styles.value, { color: colour }]}>
        {value}
      </Text>
      <Text {...ONE_LINE} style={styles.label}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  figure: {
    flex: 1,
    alignItems: 'center',
    // Keeps the labels in a row level, even if one value had to shrink.
    justifyContent: 'flex-end',
    gap: 2,
    paddingHorizontal: 3,
    paddingVertical: 6,
  },
  value: { fontSize: 20, fontWeight: '800', fontVariant: ['tabular-nums'] },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
});

import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Press } from './Press';
import { Text } from './Text';

interface Props {
  label: string;
  text?: string;
  isChosen: boolean;
  onPress: () => void;
  disabled?: boolean;
}

/** One of several that exclude each other, with room to say what it means. */
export function RadioRow({ label, text, isChosen, onPress, disabled }: Props) {
  return (
    <Press
      role="radio"
      aria-label={label}
      accessibilityHint={text}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={onPress}
      style={styles.row}
    >
      <View style={styles.texts}>
        <Text style={[styles.label, isChosen && styles.chosen]}>{label}</Text>
        {text && <Text look="note">{text}</Text>}
      </View>
      <View style={[styles.ring, isChosen && styles.full]}>{isChosen && <View style={styles.dot} />}</View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
  chosen: { color: colours.leaf },
  ring: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: colours.faint,
    alignItems: 'center',
    justifyContent: 'center',
  },
  full: { borderColor: colours.leaf },
  dot: { width: 12, height: 12, borderRadius: 6, backgroundColor: colours.leaf },
});

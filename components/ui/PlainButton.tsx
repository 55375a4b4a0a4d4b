import { Pressable, StyleSheet } from 'react-native';
import { Text } from './Text';

interface Props {
  label: string;
  onPress: () => void;
  disabled?: boolean;
}

/** The quieter way on, below a filled button. */
export function PlainButton({ label, onPress, disabled = false }: Props) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, (pressed || disabled) && styles.dimmed]}
    >
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  dimmed: { opacity: 0.6 },
  label: { fontSize: 15, fontWeight: '600', color: '#94a3b8', textAlign: 'center' },
});

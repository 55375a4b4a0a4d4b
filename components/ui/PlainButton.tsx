import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { Text } from './Text';

interface Props {
  label: string;
  onPress: () => void;
  /** Spoken in place of the label. */
  accessibilityLabel?: string;
  /** Drawn before the label. */
  icon?: ReactNode;
  disabled?: boolean;
}

/** The quieter way on, below a filled button. */
export function PlainButton(props: Props) {
  const { label, onPress, accessibilityLabel = label, icon, disabled = false } = props;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, (pressed || disabled) && styles.dimmed]}
    >
      {icon}
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 16,
  },
  dimmed: { opacity: 0.6 },
  label: { flexShrink: 1, fontSize: 15, fontWeight: '600', color: '#94a3b8', textAlign: 'center' },
});

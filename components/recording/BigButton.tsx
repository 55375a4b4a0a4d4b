import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';
import { Text } from './Text';

interface Props {
  label: string;
  onPress: () => void;
  /** Spoken in place of the label. */
  accessibilityLabel?: string;
  /** Drawn before the label. */
  icon?: ReactNode;
  /** Fills the button; without it only the label is drawn. */
  fill?: string;
  border?: string;
  textColour?: string;
  isBusy?: boolean;
  disabled?: boolean;
}

/** A button for cold hands. */
export function BigButton(props: Props) {
  const { label, onPress, accessibilityLabel = label, icon, fill, border, textColour = '#ffffff' } = props;
  const { isBusy = false, disabled = isBusy } = props;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-busy={isBusy}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        fill !== undefined && { backgroundColor: fill },
        border !== undefined && { borderWidth: 1.5, borderColor: border },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {isBusy ? <ActivityIndicator size="small" color={textColour} /> : icon}
      <Text style={[styles.label, { color: textColour }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexGrow: 1,
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: 18,
  },
  pressed: { opacity: 0.75 },
  disabled: { opacity: 0.45 },
  label: { flexShrink: 1, fontSize: 18, fontWeight: '800', textAlign: 'center' },
});

import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';
import { Text } from './Text';

interface Props {
  label: string;
  onPress: () => void;
  /** Spoken in place of the label. */
  accessibilityLabel?: string;
  /** Drawn after the label. */
  icon?: ReactNode;
  colour?: string;
  isBusy?: boolean;
  disabled?: boolean;
  maxFontSizeMultiplier?: number;
}

/** The one filled button of a screen or card, as wide as its place. */
export function PrimaryButton(props: Props) {
  const { label, onPress, accessibilityLabel = label, icon, colour = '#5d7a52', isBusy = false } = props;
  const disabled = props.disabled || isBusy;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-busy={isBusy}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colour },
        (pressed || disabled) && styles.dimmed,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color="#ffffff" />
      ) : (
        <Text maxFontSizeMultiplier={props.maxFontSizeMultiplier} style={styles.label}>
          {label}
        </Text>
      )}
      {!isBusy && icon}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignSelf: 'stretch',
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 18,
    paddingVertical: 12,
    borderRadius: 14,
  },
  dimmed: { opacity: 0.75 },
  label: { fontSize: 16, fontWeight: '700', color: '#ffffff', textAlign: 'center' },
});

import { Pressable, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

interface Props extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
}

/** Whatever can be pressed: a button unless it has another role, and dimmed while it is pressed or can't be. */
export function Press({ disabled = false, style, ...props }: Props) {
  return (
    <Pressable
      role="button"
      aria-disabled={disabled ?? false}
      {...props}
      disabled={disabled}
      style={({ pressed }) => [style, pressed && styles.pressed, disabled && styles.disabled]}
    />
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.7 }, disabled: { opacity: 0.5 } });

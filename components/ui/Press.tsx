import { type ReactNode, use } from 'react';
import {
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';
import type { TapGuard } from '@/lib/ui/tapGuard';
import { TouchRoom } from '@/platform/touchRoom';
import { FormLock } from './formLock';

interface Props extends Omit<PressableProps, 'style' | 'children'> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Of a button that switches something on and off. */
  'aria-pressed'?: boolean;
  /** In a list that scrolls fast: a finger that stops it presses nothing. */
  guard?: TapGuard;
}

/**
 * Whatever can be pressed: a button unless it has another role. It is dimmed while it is pressed, and while it can't be
 * unless its style says otherwise.
 */
export function Press({ role = 'button', style, guard, children, ...props }: Props) {
  const disabled = use(FormLock) || props.disabled;
  // Phones have no other word for a button that is on; browsers know this one of tabs, but not of buttons.
  const isSelected = props['aria-selected'] ?? props['aria-pressed'];
  return (
    <Pressable
      role={role}
      aria-disabled={disabled ?? false}
      {...props}
      aria-selected={Platform.OS === 'web' && role === 'button' ? undefined : isSelected}
      {...(guard && {
        onPressIn: guard.pressIn,
        onPress: (event) => guard.isDeliberateTap(event) && props.onPress?.(event),
      })}
      disabled={disabled}
      style={({ pressed }) => [disabled && styles.disabled, style, pressed && styles.pressed]}
    >
      <TouchRoom around={props.hitSlop} />
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.7 }, disabled: { opacity: 0.5 } });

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
import { useValueForKey } from '@/lib/ui/useValueForKey';
import { createTapCheck } from '@/platform/doubleTap';
import { HitSlop } from '@/platform/hitSlop';
import { FormLock } from './formLock';

interface Props extends Omit<PressableProps, 'style' | 'children'> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** For a button that switches something on and off: whether it is on. */
  'aria-pressed'?: boolean;
  /** For the rows of a list: ignores touches that only stop the list from scrolling. */
  guard?: TapGuard;
  /** What a press does now, if that changes with each press. A double tap then doesn't undo itself. */
  purpose?: string;
}

/**
 * The base of everything that can be pressed. Its role is "button", unless another one is given. It is dimmed
 * while it is pressed. It is also dimmed while it is disabled, unless `style` sets another opacity.
 */
export function Press({ role = 'button', style, guard, purpose = '', children, ...props }: Props) {
  const isMeant = useValueForKey(purpose, createTapCheck);
  const disabled = use(FormLock) || props.disabled;
  // Phones only know `aria-selected` for a button that is on. Browsers allow it on tabs, but not on buttons.
  const isSelected = props['aria-selected'] ?? props['aria-pressed'];
  return (
    <Pressable
      role={role}
      aria-disabled={disabled ?? false}
      {...props}
      aria-selected={Platform.OS === 'web' && role === 'button' ? undefined : isSelected}
      {...(guard && { onPressIn: guard.pressIn })}
      onPress={(event) =>
        guard?.isDeliberateTap(event) !== false &&
        isMeant(event.nativeEvent, event.currentTarget) &&
        props.onPress?.(event)
      }
      disabled={disabled}
      style={({ pressed }) => [disabled && styles.disabled, style, pressed && styles.pressed]}
    >
      <HitSlop around={props.hitSlop} />
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.7 }, disabled: { opacity: 0.5 } });

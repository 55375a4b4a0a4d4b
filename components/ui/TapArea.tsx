import { useState } from 'react';
import { Pressable, type PressableProps } from 'react-native';
import { createTapCheck } from '@/platform/doubleTap';

/**
 * Reacts to taps only. Keyboards and screen readers skip it, so they need another way to do the same. Unlike
 * a button, it may contain buttons.
 */
export function TapArea({ onPress, ...props }: PressableProps) {
  const [isMeant] = useState(createTapCheck);
  return (
    <Pressable
      tabIndex={-1}
      accessible={false}
      onPress={(event) => isMeant(event.nativeEvent, event.currentTarget) && onPress?.(event)}
      {...props}
    />
  );
}

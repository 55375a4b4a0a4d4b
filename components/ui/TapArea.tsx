import { Pressable, type PressableProps } from 'react-native';

/**
 * Reacts to taps only. Keyboards and screen readers skip it, so they need another way to do the same. Unlike
 * a button, it may contain buttons.
 */
export const TapArea = (props: PressableProps) => <Pressable tabIndex={-1} accessible={false} {...props} />;

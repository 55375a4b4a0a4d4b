import { Pressable, type PressableProps } from 'react-native';

/** Takes a finger's taps alone: keys and screen readers have another way to the same. It may hold buttons. */
export const TapArea = (props: PressableProps) => <Pressable tabIndex={-1} accessible={false} {...props} />;

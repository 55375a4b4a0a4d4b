import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface TouchListenerProps {
  /** Called when a finger or the mouse goes down anywhere inside, after the components under it. */
  onStart: (fingers: number, x: number, y: number) => void;
  onEnd: (x: number, y: number, isCancelled: boolean) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

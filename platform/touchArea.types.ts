import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface TouchAreaProps {
  /** A finger, or the mouse, goes down anywhere inside; told after the parts that it lies on. */
  onStart: (fingers: number, x: number, y: number) => void;
  onEnd: (x: number, y: number, isCancelled: boolean) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

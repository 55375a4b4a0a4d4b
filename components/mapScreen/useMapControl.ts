import { useEffect } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { pressGuard } from '@/lib/mapScreen/mapScreen';

/**
 * Props for a control that lies over the map. Presses on it never count as presses on the map. `onHeight` receives its
 * height.
 */
export function useMapControl(name: string, onHeight?: (px: number) => void) {
  useEffect(() => () => pressGuard.registerOverlayControl(name, null), [name]);
  return {
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      pressGuard.registerOverlayControl(name, layout);
      onHeight?.(layout.height);
    },
    onTouchStart: () => pressGuard.suppressMapPresses(),
  };
}

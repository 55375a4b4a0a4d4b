import { useEffect } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { pressGuard } from '@/lib/mapScreen/mapScreen';

/** For a part that floats over the map: a press on it is never one on the map. Tells how high it is drawn. */
export function useControl(name: string, onHeight?: (px: number) => void) {
  useEffect(() => () => pressGuard.registerOverlayControl(name, null), [name]);
  return {
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      pressGuard.registerOverlayControl(name, layout);
      onHeight?.(layout.height);
    },
    onTouchStart: () => pressGuard.suppressMapPresses(),
  };
}

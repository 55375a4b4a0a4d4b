import { useEffect } from 'react';
import type { LayoutChangeEvent, LayoutRectangle } from 'react-native';
import { pressGuard } from '@/lib/mapScreen/mapScreen';
import { setControlBox } from '@/lib/mapScreen/offlineAreaSelection';

export const boxOf = ({ x, y, width, height }: LayoutRectangle) => ({
  left: x,
  top: y,
  right: x + width,
  bottom: y + height,
});

/** For anything that lies over the map. The square that selects an offline area then avoids it. */
export function useMapCover(name: string) {
  useEffect(() => () => setControlBox(name, null), [name]);
  return ({ nativeEvent: { layout } }: LayoutChangeEvent) => setControlBox(name, boxOf(layout));
}

/**
 * Props for a control that lies over the map. Presses on it never count as presses on the map. `onHeight` receives its
 * height.
 */
export function useMapControl(name: string, onHeight?: (px: number) => void) {
  const onCover = useMapCover(name);
  useEffect(() => () => pressGuard.registerOverlayControl(name, null), [name]);
  return {
    onLayout: (event: LayoutChangeEvent) => {
      const { layout } = event.nativeEvent;
      pressGuard.registerOverlayControl(name, layout);
      onCover(event);
      onHeight?.(layout.height);
    },
    onTouchStart: () => pressGuard.suppressMapPresses(),
  };
}

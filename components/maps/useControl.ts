import { useEffect } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { pressGuard } from '@/lib/maps/mapScreen';

/** For a part that floats over the map: a press on it is never one on the map. */
export function useControl(name: string) {
  useEffect(() => () => pressGuard.placeControl(name, null), [name]);
  return {
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => pressGuard.placeControl(name, nativeEvent.layout),
    onTouchStart: () => pressGuard.suppress(),
  };
}

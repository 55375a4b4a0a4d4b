import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import type { TouchListenerProps } from './touchListener.types';

/** Reports every touch and mouse press inside. The components under the pointer still get it. */
export function TouchListener({ onStart, onEnd, style, children }: TouchListenerProps) {
  const view = useRef<ComponentRef<typeof View>>(null);
  const start = useEffectEvent(onStart);
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    const element = view.current as unknown as HTMLElement;
    const down = new Set<number>();
    const began = ({ pointerId, pageX, pageY }: PointerEvent) => {
      down.add(pointerId);
      start(down.size, pageX, pageY);
    };
    const ended = ({ pointerId, pageX, pageY, type }: PointerEvent) => {
      if (down.delete(pointerId)) end(pageX, pageY, type === 'pointercancel');
    };
    element.addEventListener('pointerdown', began);
    // Listens on the whole page, because a drag may end outside.
    for (const type of ['pointerup', 'pointercancel'] as const) addEventListener(type, ended);
    return () => {
      element.removeEventListener('pointerdown', began);
      for (const type of ['pointerup', 'pointercancel'] as const) removeEventListener(type, ended);
    };
  }, []);
  return (
    <View ref={view} style={style}>
      {children}
    </View>
  );
}

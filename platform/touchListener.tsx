import { type GestureResponderEvent, View } from 'react-native';
import type { TouchListenerProps } from './touchListener.types';

const placeOf = ({ nativeEvent }: GestureResponderEvent) => {
  const { pageX, pageY } = nativeEvent.changedTouches[0] ?? nativeEvent.touches[0] ?? nativeEvent;
  return [pageX, pageY] as const;
};

/** Reports every touch inside. The components under the finger still get it. */
export const TouchListener = ({ onStart, onEnd, style, children }: TouchListenerProps) => (
  <View
    style={style}
    onTouchStart={(event) => onStart(event.nativeEvent.touches.length, ...placeOf(event))}
    onTouchEnd={(event) => onEnd(...placeOf(event), false)}
    onTouchCancel={(event) => onEnd(...placeOf(event), true)}
  >
    {children}
  </View>
);

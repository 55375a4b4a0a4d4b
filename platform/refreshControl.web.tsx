import { type ReactNode, useRef, useState } from 'react';
import { ActivityIndicator, type StyleProp, View, type ViewStyle } from 'react-native';

const ENOUGH = 70;

interface Props {
  refreshing: boolean;
  onRefresh?: () => void;
  tintColor?: string;
  /** The list hands in its own style and the scrolling view. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The browser's own does nothing. */
export function RefreshControl({ refreshing, onRefresh, tintColor, style, children }: Props) {
  const box = useRef<View>(null);
  const from = useRef<number | null>(null);
  // A quick pull ends before its last step is drawn.
  const pulled = useRef(0);
  const [pull, setPull] = useState(0);
  const scroller = () => (box.current as unknown as HTMLElement | null)?.lastElementChild;
  const isAtTop = () => (scroller()?.scrollTop ?? 1) <= 0;
  return (
    <View
      ref={box}
      style={style}
      // Hidden in the middle of a scroll, a list takes itself to be at its beginning, and would come back empty.
      onLayout={({ nativeEvent }) => {
        if (nativeEvent.layout.height > 0) scroller()?.dispatchEvent(new Event('scroll'));
      }}
      onTouchStart={({ nativeEvent }) => {
        from.current = isAtTop() ? nativeEvent.touches[0]!.pageY : null;
      }}
      onTouchMove={({ nativeEvent }) => {
        const { pageY } = nativeEvent.touches[0]!;
        // A finger may first scroll up to the top and go on from there.
        if (from.current === null && isAtTop()) from.current = pageY;
        if (from.current === null) return;
        pulled.current = Math.max(0, pageY - from.current);
        setPull(pulled.current);
      }}
      onTouchEnd={() => {
        if (pulled.current > ENOUGH) onRefresh?.();
        pulled.current = 0;
        setPull(0);
      }}
    >
      {(refreshing || pull > 0) && (
        <ActivityIndicator
          color={tintColor}
          style={{ height: refreshing ? 48 : Math.min(pull, 64) }}
          aria-label="Refreshing"
        />
      )}
      {children}
    </View>
  );
}

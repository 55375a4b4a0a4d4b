import { type ReactNode, useRef, useState } from 'react';
import { ActivityIndicator, type StyleProp, View, type ViewStyle } from 'react-native';

const PULL_DISTANCE = 70;

interface Props {
  refreshing: boolean;
  onRefresh?: () => void;
  tintColor?: string;
  /** The list passes its own style here, and the scroll view as `children`. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Replaces React Native Web's own RefreshControl, which does nothing. */
export function RefreshControl({ refreshing, onRefresh, tintColor, style, children }: Props) {
  const box = useRef<View>(null);
  const from = useRef<number | null>(null);
  // Kept in a ref, because a quick pull can end before its last step is rendered.
  const pulled = useRef(0);
  const [pull, setPull] = useState(0);
  const scroller = () => (box.current as unknown as HTMLElement | null)?.lastElementChild;
  const isAtTop = () => (scroller()?.scrollTop ?? 1) <= 0;
  return (
    <View
      ref={box}
      style={style}
      // If a list is hidden while it is scrolled down, it believes that it is at the top again, and would
      // come back empty. A scroll event corrects that.
      onLayout={({ nativeEvent }) => {
        if (nativeEvent.layout.height > 0) scroller()?.dispatchEvent(new Event('scroll'));
      }}
      onTouchStart={({ nativeEvent }) => {
        from.current = isAtTop() ? nativeEvent.touches[0]!.pageY : null;
      }}
      onTouchMove={({ nativeEvent }) => {
        const { pageY } = nativeEvent.touches[0]!;
        // The finger may first scroll the list to its top, and pull from there.
        if (from.current === null && isAtTop()) from.current = pageY;
        if (from.current === null) return;
        pulled.current = Math.max(0, pageY - from.current);
        setPull(pulled.current);
      }}
      onTouchEnd={() => {
        if (pulled.current > PULL_DISTANCE) onRefresh?.();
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

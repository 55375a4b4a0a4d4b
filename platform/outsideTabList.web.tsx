import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { StyleSheet, View } from 'react-native';

/**
 * In a browser, a tab list may contain only tabs, or screen readers get confused. So this renders the button
 * next to the list, over the middle of the bar.
 */
export function OutsideTabList({ children }: { children: ReactNode }) {
  const place = useRef<View>(null);
  const [bar, setBar] = useState<Element | null>(null);
  useLayoutEffect(() => {
    const tabs = (place.current as unknown as HTMLElement).closest('[role="tablist"]');
    setBar(tabs!.parentElement);
  }, []);
  return <View ref={place}>{bar && createPortal(<View style={styles.middle}>{children}</View>, bar)}</View>;
}

const styles = StyleSheet.create({
  middle: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
});

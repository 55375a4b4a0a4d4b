import { type ReactNode, useEffect } from 'react';
import { Animated, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSheetDrag } from '@/components/ui/useSheetDrag';
import { pressGuard } from '@/lib/mapScreen/mapScreen';
import type { DragLimits } from '@/lib/ui/sheetDrag';

interface Props {
  /** What screen readers say for the handle with which the sheet is swiped down. */
  closeLabel: string;
  /** Makes the sheet slide out. It then calls `onClosed`. */
  isClosing: boolean;
  onClosed: () => void;
  limits?: DragLimits;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A sheet at the bottom of the map. Users swipe it down to close it. */
export function SwipeableMapDetailSheet({ closeLabel, isClosing, onClosed, limits, style, children }: Props) {
  const sheet = useSheetDrag({ onDismiss: onClosed, limits });
  useEffect(() => {
    if (!isClosing) return;
    sheet.dismiss();
    // The sheet may be opened again before it has slid out.
    return () => sheet.slideUp();
  }, [sheet, isClosing]);
  return (
    <Animated.View
      onTouchStart={pressGuard.armSheetTouchGuard}
      style={[styles.sheet, style, { transform: [{ translateY: sheet.offset }] }]}
    >
      <View
        // In a browser, a screen reader's press arrives as a tap, and tapping the handle does nothing. Those users have
        // the close button.
        aria-hidden={Platform.OS === 'web'}
        accessible
        role="button"
        aria-label={closeLabel}
        accessibilityHint="Swipe down to dismiss"
        accessibilityActions={[{ name: 'activate' }]}
        onAccessibilityAction={sheet.dismiss}
        {...sheet.panHandlers}
        style={styles.strip}
      >
        <View style={styles.handle} />
      </View>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  sheet: {
    alignSelf: 'center',
    width: '100%',
    // As wide as other sheets.
    maxWidth: 640,
    maxHeight: '52%',
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: '#1c1c1c',
  },
  strip: { height: 44, marginBottom: -14, alignItems: 'center', cursor: 'grab' as 'auto' },
  handle: {
    width: 42,
    height: 4,
    marginTop: 10,
    borderRadius: 2,
    backgroundColor: 'rgba(255,255,255,0.2)',
  },
});

import { useEffect, useState } from 'react';
import { Animated, Easing, PanResponder, Platform } from 'react-native';
import { type DragLimits, isDownwardDrag, shouldDismiss } from '@/lib/ui/sheetDrag';

const START_OFFSET_PX = 420;
const DISMISSED_OFFSET_PX = 520;
const LIMITS: DragLimits = { distance: 64, speed: 0.7 };
/** `onDismiss` has this much time to remove the sheet before it comes back up. */
const BACK_AFTER_MS = 300;

// Browsers have no native animation driver.
const useNativeDriver = Platform.OS !== 'web';

function createSheet(limits: DragLimits) {
  const offset = new Animated.Value(START_OFFSET_PX);
  const sheet = { offset, onDismiss: () => {}, canDismiss: true, slideUp, dismiss };

  function slideUp(speed = 20, bounciness = 2, delay = 0) {
    Animated.spring(offset, { toValue: 0, speed, bounciness, delay, useNativeDriver }).start();
  }
  function dismiss() {
    const slide = {
      toValue: DISMISSED_OFFSET_PX,
      duration: 180,
      easing: Easing.inOut(Easing.ease),
      useNativeDriver,
    };
    Animated.timing(offset, slide).start(({ finished }) => {
      if (!finished) return;
      sheet.onDismiss();
      slideUp(20, 2, BACK_AFTER_MS);
    });
  }

  const { panHandlers } = PanResponder.create({
    onMoveShouldSetPanResponder: (_event, { dx, dy }) => sheet.canDismiss && isDownwardDrag(dx, dy),
    onMoveShouldSetPanResponderCapture: (_event, { dx, dy }) => sheet.canDismiss && isDownwardDrag(dx, dy),
    onPanResponderMove: (_event, { dy }) => offset.setValue(Math.max(0, dy)),
    onPanResponderRelease: (_event, { dy, vy }) => (shouldDismiss(dy, vy, limits) ? dismiss() : slideUp()),
    onPanResponderTerminate: () => slideUp(),
  });
  return Object.assign(sheet, { panHandlers });
}

interface Options {
  /** Called when the sheet has slid out. If it isn't removed then, it comes back up. */
  onDismiss: () => void;
  /** False while the sheet must stay open. */
  canDismiss?: boolean;
  limits?: DragLimits;
}

/**
 * Moves a sheet that slides up when it is mounted and can be dragged down. `offset` is its position,
 * `panHandlers` belong to the part that the user can drag, and `dismiss` slides it out.
 */
export function useSheetDrag({ onDismiss, canDismiss = true, limits = LIMITS }: Options) {
  const [sheet] = useState(() => createSheet(limits));
  useEffect(() => sheet.slideUp(18, 3), [sheet]);
  useEffect(() => {
    Object.assign(sheet, { onDismiss, canDismiss });
  }, [sheet, onDismiss, canDismiss]);
  return sheet;
}

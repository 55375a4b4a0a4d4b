import { useEffect, useState } from 'react';
import { Animated, PanResponder, Platform } from 'react-native';
import { releasePlannerSheet } from '@/lib/routes/plannerSheet';

const BELOW_PX = 600;
const RESIZE_MS = 220;
const SMALLEST_PULL = 6;
const CLICK_WITHIN_MS = 100;
/** How far the sheet follows an upward drag. It grows only when the finger lifts. */
const UPWARD_GIVE = 0.2;

// Browsers don't support the native driver.
const useNativeDriver = Platform.OS !== 'web';

type Release = ReturnType<typeof releasePlannerSheet>;

function createSheet(height: number) {
  const offset = new Animated.Value(BELOW_PX);
  const settle = () =>
    Animated.spring(offset, { toValue: 0, tension: 80, friction: 12, useNativeDriver }).start();
  const isPull = (dx: number, dy: number) => Math.abs(dy) > SMALLEST_PULL && Math.abs(dy) > Math.abs(dx);
  const sheet = {
    offset,
    height: new Animated.Value(height),
    isExpanded: false,
    onRelease: (_release: Release) => {},
    settle,
    releasedAt: 0,
    /** When a mouse drag ends, the browser also sends a click, which must be ignored. */
    isJustReleased: () => performance.now() - sheet.releasedAt < CLICK_WITHIN_MS,
  };
  const { panHandlers } = PanResponder.create({
    onMoveShouldSetPanResponder: (_event, { dx, dy }) => isPull(dx, dy),
    onMoveShouldSetPanResponderCapture: (_event, { dx, dy }) => isPull(dx, dy),
    onPanResponderTerminationRequest: () => false,
    onPanResponderMove: (_event, { dy }) => offset.setValue(dy > 0 ? dy : dy * UPWARD_GIVE),
    onPanResponderRelease: (_event, { dy, vy }) => {
      const release = releasePlannerSheet(dy, vy, sheet.isExpanded);
      if (release !== 'close') settle();
      sheet.releasedAt = performance.now();
      sheet.onRelease(release);
    },
    onPanResponderTerminate: settle,
  });
  return Object.assign(sheet, { panHandlers });
}

interface Options {
  height: number;
  isExpanded: boolean;
  /** Called when the finger lifts off the sheet. */
  onRelease: (release: Release) => void;
}

/** A sheet that slides in when it's mounted, animates to its height, and can be dragged by its handle. */
export function useExpandingSheet({ height, isExpanded, onRelease }: Options) {
  const [sheet] = useState(() => createSheet(height));
  useEffect(() => sheet.settle(), [sheet]);
  useEffect(() => {
    Object.assign(sheet, { isExpanded, onRelease });
  }, [sheet, isExpanded, onRelease]);
  useEffect(() => {
    Animated.timing(sheet.height, { toValue: height, duration: RESIZE_MS, useNativeDriver: false }).start();
  }, [sheet, height]);
  return sheet;
}

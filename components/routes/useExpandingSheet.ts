import { useEffect, useState } from 'react';
import { Animated, PanResponder, Platform } from 'react-native';
import { releasePlannerSheet } from '@/lib/routes/plannerSheet';

const BELOW_PX = 600;
const RESIZE_MS = 220;
const SMALLEST_PULL = 6;
const CLICK_WITHIN_MS = 100;
/** Upwards the sheet gives way a little: it grows when the finger lets go. */
const UPWARD_GIVE = 0.2;

// The browser has no interface thread of its own.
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
    /** A mouse that has dragged the sheet clicks what is under it, too. */
    isJustReleased: () => Date.now() - sheet.releasedAt < CLICK_WITHIN_MS,
  };
  const { panHandlers } = PanResponder.create({
    onMoveShouldSetPanResponder: (_event, { dx, dy }) => isPull(dx, dy),
    onMoveShouldSetPanResponderCapture: (_event, { dx, dy }) => isPull(dx, dy),
    onPanResponderTerminationRequest: () => false,
    onPanResponderMove: (_event, { dy }) => offset.setValue(dy > 0 ? dy : dy * UPWARD_GIVE),
    onPanResponderRelease: (_event, { dy, vy }) => {
      const release = releasePlannerSheet(dy, vy, sheet.isExpanded);
      if (release !== 'close') settle();
      sheet.releasedAt = Date.now();
      sheet.onRelease(release);
    },
    onPanResponderTerminate: settle,
  });
  return Object.assign(sheet, { panHandlers });
}

interface Options {
  height: number;
  isExpanded: boolean;
  /** The finger has let go of the sheet. */
  onRelease: (release: Release) => void;
}

/** A sheet over the map that rises when it is mounted, grows and shrinks, and follows the finger at its handle. */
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

import { isDuplicateMapFeaturePress } from '@/lib/maps/points';

/** Pixels from the map's top left corner, which is that of its screen. */
export type ScreenPoint = [x: number, y: number];

interface ControlRectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

const TAP_MS = 650;
const TAP_SLOP_PX = 12;
/** Fingers seldom leave the screen together, and the map glides on after them. */
const AFTER_GESTURE_MS = 260;
const SUPPRESS_MS = 180;
const RECENT_TAP_MS = 1200;
const SAME_TOUCH_MS = 300;
const SHEET_GUARD_MS = 10_000;
const AFTER_SHEET_MS = 1500;
const CONTROL_MARGIN_PX = 3;
/** The second tap of a double tap zooms the map. */
const DOUBLE_TAP_MS = 400;
const PLANNING_DELAY_MS = 90;

interface Touch {
  x: number;
  y: number;
  at: number;
}

interface MapPress {
  point: ScreenPoint;
  isPlanning: boolean;
  act: () => void;
}

/**
 * Tells presses on the map from everything else that fingers do on its screen: moving it, and touching what lies over
 * it. It is told of every touch and of every move of the camera.
 */
export function createPressGuard(now = Date.now) {
  const controls = new Map<string, ControlRectangle>();
  const goneControls = new Set<string>();
  const pending = new Map<ReturnType<typeof setTimeout>, { point: ScreenPoint; at: number }>();
  let touch: Touch | null = null;
  let isGesture = false;
  let lastEnd = { at: 0, wasTap: false };
  let lastGestureAt = 0;
  let suppressedUntil = 0;
  let lastTapAt = 0;
  let lastFeaturePress: { point: ScreenPoint; at: number } | null = null;
  let sheetGuard: { at: number; until: number } | null = null;

  function drop(timer: ReturnType<typeof setTimeout>) {
    clearTimeout(timer);
    pending.delete(timer);
  }

  function gesture() {
    lastGestureAt = now();
    suppressedUntil = Math.max(suppressedUntil, now() + AFTER_GESTURE_MS);
  }

  /** Nothing on the map acts for so long, and taps that still waited are forgotten. */
  function suppressMapPresses(ms = SUPPRESS_MS) {
    suppressedUntil = now() + ms;
    lastTapAt = 0;
    for (const timer of pending.keys()) drop(timer);
  }

  function isMapTapAllowed(): boolean {
    const at = now();
    if (at < suppressedUntil) return false;
    if (touch && !isGesture && at - touch.at <= TAP_MS) return true;
    if (lastEnd.wasTap && !isGesture && at - lastEnd.at < RECENT_TAP_MS) return true;
    return !touch && at - lastGestureAt >= AFTER_GESTURE_MS;
  }

  const isDuplicate = (point: ScreenPoint) => isDuplicateMapFeaturePress(point, lastFeaturePress, now());

  function isOnControl([x, y]: ScreenPoint): boolean {
    if (sheetGuard && now() < sheetGuard.until) return true;
    const isInside = (from: number, length: number, at: number) =>
      at >= from - CONTROL_MARGIN_PX && at <= from + length + CONTROL_MARGIN_PX;
    return [...controls.values()].some(
      (control) => isInside(control.x, control.width, x) && isInside(control.y, control.height, y),
    );
  }

  return {
    trackTouchStart(fingers: number, x: number, y: number) {
      // The touch that closed a control or armed the guard still counts as on it; this is the next one.
      if (sheetGuard && now() - sheetGuard.at > SAME_TOUCH_MS) sheetGuard = null;
      for (const name of goneControls) controls.delete(name);
      goneControls.clear();
      touch = { x, y, at: now() };
      isGesture = fingers > 1;
      lastEnd.wasTap = false;
      if (isGesture) gesture();
    },
    trackTouchEnd(x: number, y: number, isCancelled = false) {
      const isTap =
        !isCancelled &&
        !isGesture &&
        touch !== null &&
        now() - touch.at <= TAP_MS &&
        Math.hypot(x - touch.x, y - touch.y) <= TAP_SLOP_PX;
      isGesture = !isTap;
      lastEnd = { at: now(), wasTap: isTap };
      if (!isTap) gesture();
      touch = null;
    },
    cameraMoved() {
      isGesture = true;
      lastEnd.wasTap = false;
      gesture();
    },
    suppressMapPresses,
    /** A touch has begun on a sheet, or a window over the map has closed. */
    armSheetTouchGuard() {
      sheetGuard = { at: now(), until: now() + SHEET_GUARD_MS };
      suppressMapPresses(AFTER_SHEET_MS);
    },
    /** Where a control lies, or null once it has gone. */
    registerOverlayControl(name: string, rectangle: ControlRectangle | null) {
      if (!rectangle) return void goneControls.add(name);
      goneControls.delete(name);
      controls.set(name, rectangle);
    },
    /** Whether a press on something drawn on the map counts; the map's own press at the same place then doesn't. */
    recordFeaturePress(point: ScreenPoint): boolean {
      if (isOnControl(point) || !isMapTapAllowed()) return false;
      lastFeaturePress = { point, at: now() };
      for (const [timer, tap] of pending) {
        if (isDuplicateMapFeaturePress(point, tap, now())) drop(timer);
      }
      return true;
    },
    /** Acts a little later, unless the press turns out to be something else: its touch may not have ended yet. */
    mapPressed({ point, isPlanning, act }: MapPress) {
      const isSecond = !isPlanning && now() - lastTapAt < DOUBLE_TAP_MS;
      if (isOnControl(point) || now() < suppressedUntil || isDuplicate(point) || isSecond) {
        lastTapAt = 0;
        return;
      }
      lastTapAt = now();
      const timer = setTimeout(
        () => {
          pending.delete(timer);
          const isStill = now() - lastGestureAt >= AFTER_GESTURE_MS;
          if (isStill && isMapTapAllowed() && !isDuplicate(point)) act();
        },
        isPlanning ? PLANNING_DELAY_MS : DOUBLE_TAP_MS,
      );
      pending.set(timer, { point, at: now() });
    },
    /** Whether a long press on the map counts. */
    longPressed(point: ScreenPoint): boolean {
      if (isOnControl(point) || isGesture || now() - lastGestureAt < TAP_MS) return false;
      lastFeaturePress = { point, at: now() };
      return true;
    },
    /** The screen is gone. */
    stop() {
      for (const timer of pending.keys()) drop(timer);
    },
  };
}

export type PressGuard = ReturnType<typeof createPressGuard>;

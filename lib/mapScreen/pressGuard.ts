import { isDuplicateMapFeaturePress } from '@/lib/maps/points';
import { createTapCheck } from '@/platform/doubleTap';

/** Pixels from the top left corner of the map, which is also that of the screen. */
export type ScreenPoint = [x: number, y: number];

interface ControlRectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

const TAP_MS = 650;
const TAP_SLOP_PX = 12;
/**
 * Presses are ignored for this long after a gesture: fingers rarely leave the screen at the same time, and the map
 * keeps gliding.
 */
const AFTER_GESTURE_MS = 260;
const SUPPRESS_MS = 180;
const RECENT_TAP_MS = 1200;
const SAME_TOUCH_MS = 300;
const SHEET_GUARD_MS = 10_000;
const AFTER_SHEET_MS = 1500;
const CONTROL_MARGIN_PX = 3;
/** A tap waits this long for a second one, because a double tap zooms the map. */
const DOUBLE_TAP_MS = 400;
const PLANNING_DELAY_MS = 90;
const NEVER = Number.NEGATIVE_INFINITY;

const isMeantForMap = createTapCheck();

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
 * Decides which touches are presses on the map, and which are gestures or touches on the controls above it. The map
 * screen reports every touch and every camera movement to it.
 */
export function createPressGuard(now = () => performance.now()) {
  const controls = new Map<string, ControlRectangle>();
  const goneControls = new Set<string>();
  const pending = new Map<ReturnType<typeof setTimeout>, { point: ScreenPoint; at: number }>();
  let touch: Touch | null = null;
  let isGesture = false;
  let lastEnd = { at: 0, wasTap: false };
  let lastGestureAt = NEVER;
  let suppressedUntil = 0;
  let lastTapAt = NEVER;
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

  /** Ignores all presses on the map for this long, and drops taps that are still waiting. */
  function suppressMapPresses(ms = SUPPRESS_MS) {
    suppressedUntil = now() + ms;
    lastTapAt = NEVER;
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
    // The second tap of a double tap that has closed a control. Phones wait for another tap before they report it.
    if (!isMeantForMap({ pageX: x, pageY: y, timestamp: touch ? now() : lastEnd.at })) return true;
    const isInside = (from: number, length: number, at: number) =>
      at >= from - CONTROL_MARGIN_PX && at <= from + length + CONTROL_MARGIN_PX;
    return [...controls.values()].some(
      (control) => isInside(control.x, control.width, x) && isInside(control.y, control.height, y),
    );
  }

  return {
    trackTouchStart(fingers: number, x: number, y: number) {
      // The touch that removed a control or set the guard still counts as a touch on it. This is a new touch, so both
      // end here.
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
    /** Call this when a touch starts on a sheet, or when a modal over the map closes. */
    armSheetTouchGuard() {
      sheetGuard = { at: now(), until: now() + SHEET_GUARD_MS };
      suppressMapPresses(AFTER_SHEET_MS);
    },
    /** Registers the position of a control, or null when the control is removed. */
    registerOverlayControl(name: string, rectangle: ControlRectangle | null) {
      if (!rectangle) return void goneControls.add(name);
      goneControls.delete(name);
      controls.set(name, rectangle);
    },
    /**
     * Returns whether a press on a map feature counts. If it does, the map's own press at the same place is ignored.
     */
    recordFeaturePress(point: ScreenPoint): boolean {
      if (isOnControl(point) || !isMapTapAllowed()) return false;
      lastFeaturePress = { point, at: now() };
      for (const [timer, tap] of pending) {
        if (isDuplicateMapFeaturePress(point, tap, now())) drop(timer);
      }
      return true;
    },
    /**
     * Calls `act` after a short delay, unless the press turns out to be part of a gesture. The touch may not have ended
     * yet.
     */
    mapPressed({ point, isPlanning, act }: MapPress) {
      const isSecond = !isPlanning && now() - lastTapAt < DOUBLE_TAP_MS;
      if (isOnControl(point) || now() < suppressedUntil || isDuplicate(point) || isSecond) {
        lastTapAt = NEVER;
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
    /** Returns whether a long press on the map counts. */
    longPressed(point: ScreenPoint): boolean {
      if (isOnControl(point) || isGesture || now() - lastGestureAt < TAP_MS) return false;
      lastFeaturePress = { point, at: now() };
      return true;
    },
    /** Call this when the map screen is removed. */
    stop() {
      for (const timer of pending.keys()) drop(timer);
    },
  };
}

export type PressGuard = ReturnType<typeof createPressGuard>;

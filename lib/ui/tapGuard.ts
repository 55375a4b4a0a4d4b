interface Place {
  x: number;
  y: number;
}

/** A press by a keyboard or a screen reader has no position. */
type Touch = { nativeEvent: { pageX?: number; pageY?: number } } | undefined;

const SETTLING_MS = 180;
const QUIET_MS = 220;
const MAX_TAP_MOVEMENT = 8;

const placeOf = (touch: Touch): Place | null => {
  const { pageX: x, pageY: y } = touch?.nativeEvent ?? {};
  return x === undefined || y === undefined ? null : { x, y };
};

/** Tells taps from touches that start or stop a scroll, so that stopping a fast scroll never opens a row. */
export function createTapGuard(now = () => performance.now()) {
  let isScrolling = false;
  let endedAt = Number.NEGATIVE_INFINITY;
  let scrolledAt = Number.NEGATIVE_INFINITY;
  let start: Place | null = null;

  const begin = () => {
    isScrolling = true;
  };
  const end = () => {
    isScrolling = false;
    endedAt = now();
  };
  return {
    /** For the scroll view around the rows. */
    scrollProps: {
      scrollEventThrottle: 16,
      onScrollBeginDrag: begin,
      onMomentumScrollBegin: begin,
      onScrollEndDrag: end,
      onMomentumScrollEnd: end,
      onScroll: () => {
        scrolledAt = now();
      },
    },
    /** For the rows' `onPressIn`. */
    pressIn: (touch?: Touch) => {
      start = placeOf(touch);
    },
    /** Call this in the rows' `onPress`. */
    isDeliberateTap(touch?: Touch): boolean {
      const [from, to] = [start, placeOf(touch)];
      start = null;
      if (isScrolling || now() - endedAt < SETTLING_MS || now() - scrolledAt <= QUIET_MS) return false;
      return !from || !to || Math.hypot(to.x - from.x, to.y - from.y) <= MAX_TAP_MOVEMENT;
    },
  };
}

export type TapGuard = ReturnType<typeof createTapGuard>;

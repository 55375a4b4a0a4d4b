interface Point {
  x: number;
  y: number;
}

/** A list that was let go may still roll on a little. */
const SETTLING_MS = 180;
const QUIET_AFTER_SCROLL_MS = 220;
const MOST_APART = 8;

/** Tells a tap on a card from the beginning or end of a swipe through the row that it stands in. */
export function createTapGuard(now: () => number = Date.now) {
  let isScrolling = false;
  let endedAt = Number.NEGATIVE_INFINITY;
  let scrolledAt = Number.NEGATIVE_INFINITY;
  let touch: Point | null = null;
  return {
    scrollBegan() {
      isScrolling = true;
    },
    scrollEnded() {
      isScrolling = false;
      endedAt = now();
    },
    scrolled() {
      scrolledAt = now();
    },
    touchBegan(at: Point) {
      touch = at;
    },
    isTap(at: Point): boolean {
      const from = touch ?? at;
      touch = null;
      const isQuiet =
        !isScrolling && now() - endedAt >= SETTLING_MS && now() - scrolledAt > QUIET_AFTER_SCROLL_MS;
      return isQuiet && Math.hypot(at.x - from.x, at.y - from.y) <= MOST_APART;
    },
  };
}

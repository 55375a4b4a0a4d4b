/** A press as phones and browsers report it. Keyboards and screen readers have no position. */
interface Tap {
  pageX?: number;
  pageY?: number;
  /** When the finger left the screen: `timestamp` on phones, `timeStamp` in browsers. A busy app learns of it later. */
  timestamp?: number;
  timeStamp?: number;
  /** Only in browsers, as is `detail`: the number of quick clicks at one place, or 0 for a keyboard. */
  pointerType?: string;
  detail?: number;
}

/** What was pressed: a view of the phone, or an element of the page. */
interface Target {
  getBoundingClientRect?(): { left: number; right: number; top: number; bottom: number };
}

const QUICK_MS = 300;
const NEAR_PX = 30;

/** The last press that was meant for what it hit. */
let last = { x: Number.NaN, y: Number.NaN, at: 0, doneAt: 0, check: {} };

/** Whether the place of an earlier tap is on the target now. True if the target can't be measured, like the map. */
function covers(target: Target | null | undefined, { x, y }: typeof last): boolean {
  const box = target?.getBoundingClientRect?.();
  return !box || (x >= box.left && x <= box.right && y >= box.top && y <= box.bottom);
}

/**
 * Creates a function for something that can be pressed. It tells whether a press is meant for it. Both taps of a double
 * tap are meant for what the first one hit. If that closes or changes something, the second one hits what has just
 * appeared under the finger. Later taps count again, even if the user never pauses.
 */
export function createTapCheck() {
  const shownAt = performance.now();
  return function isMeant(tap: Tap, target?: Target | null): boolean {
    const { pageX: x = Number.NaN, pageY: y = Number.NaN, pointerType, detail } = tap;
    const at = tap.timestamp ?? tap.timeStamp ?? performance.now();
    const isNear = Math.hypot(x - last.x, y - last.y) < NEAR_PX;
    // The app may take a while to show a button. Nobody can aim at it sooner.
    const isQuick = at - Math.max(last.doneAt, shownAt) < QUICK_MS;
    const isDouble = pointerType === 'mouse' ? Number(detail) > 1 : detail !== 0;
    // A neighbour of what the first tap hit was there before, and elsewhere.
    const isNew = shownAt > last.at || covers(target, last);
    if (isNear && isQuick && isDouble && isNew && last.check !== isMeant) return false;
    const press = { x, y, at, doneAt: Number.POSITIVE_INFINITY, check: isMeant };
    last = press;
    // Runs once the app has shown what the press changed.
    setTimeout(() => {
      press.doneAt = performance.now();
    });
    return true;
  };
}

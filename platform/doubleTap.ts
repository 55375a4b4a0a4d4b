/** A press as phones and browsers report it. Keyboards and screen readers have no position. */
interface Tap {
  pageX?: number;
  pageY?: number;
  /** Only in browsers, as is `detail`: the number of quick clicks at one place. */
  pointerType?: string;
  detail?: number;
}

const QUICK_MS = 400;
const NEAR_PX = 30;

let last = { at: 0, x: Number.NaN, y: Number.NaN };
let intended: object;

/**
 * Creates a function for something that can be pressed. It tells whether a press is meant for it. All taps of a double
 * tap are meant for what the first one hit. If that closes or changes something, the second one hits what has just
 * appeared under the finger.
 */
export function createTapCheck() {
  const shownAt = performance.now();
  return function isMeant({ pageX, pageY, pointerType = 'touch', detail = 0 }: Tap): boolean {
    const { at, x, y } = last;
    last = { at: performance.now(), x: pageX ?? Number.NaN, y: pageY ?? Number.NaN };
    const isNear = Math.hypot(last.x - x, last.y - y) < NEAR_PX;
    // The app may take a while to show a button. Nobody can aim at it sooner.
    const isQuick = last.at - Math.max(at, shownAt) < QUICK_MS;
    const isNextTap = isNear && (detail > 1 || (pointerType === 'touch' && isQuick));
    if (!isNextTap) intended = isMeant;
    return intended === isMeant;
  };
}

/** The sizes and the scroll position of a list, in points. */
interface ScrollMetrics {
  height: number;
  contentHeight: number;
  offset: number;
}

const MIN_THUMB_HEIGHT = 52;
const BUBBLE_HEIGHT = 32;
/** The bubble with the section's name stays this far from both ends of the scrollbar. */
const BUBBLE_MARGIN = 4;
/** A section counts as reached a little before its heading meets the top. */
const REACHED_BEFORE = 32;

const clamp = (value: number, max: number) => Math.max(0, Math.min(value, max));

/** The position of the scrollbar's thumb; null if the whole list fits on the screen. */
export function scrollThumb({ height, contentHeight, offset }: ScrollMetrics) {
  const farthest = contentHeight - height;
  if (height <= 0 || farthest <= 0) return null;
  const length = Math.max(MIN_THUMB_HEIGHT, Math.min(height, (height * height) / contentHeight));
  const travel = Math.max(0, height - length);
  const top = (clamp(offset, farthest) / farthest) * travel;
  const lowestBubble = height - BUBBLE_HEIGHT - BUBBLE_MARGIN;
  const bubbleTop = Math.max(BUBBLE_MARGIN, Math.min(top + length / 2 - BUBBLE_HEIGHT / 2, lowestBubble));
  return {
    length,
    top,
    bubbleTop,
    /** How far to scroll so that the thumb's middle comes under the finger. */
    offsetFor: (touchY: number) =>
      travel > 0 ? (clamp(touchY - length / 2, travel) / travel) * farthest : offset,
  };
}

/** The section at the top of the screen. Sections that haven't been rendered yet have no entry in `tops`. */
export function sectionAt(keys: string[], tops: ReadonlyMap<string, number>, offset: number): string | null {
  let reached = keys[0] ?? null;
  for (const key of keys) {
    const top = tops.get(key);
    if (top === undefined) continue;
    if (top > offset + REACHED_BEFORE) break;
    reached = key;
  }
  return reached;
}

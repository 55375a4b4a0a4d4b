/** A list on the screen, in points. */
interface Scrolled {
  height: number;
  contentHeight: number;
  offset: number;
}

const SHORTEST_THUMB = 52;
const BUBBLE_HEIGHT = 32;
/** The bubble keeps this much room at either end. */
const BUBBLE_MARGIN = 4;
/** A section counts as reached a little before its heading meets the top. */
const REACHED_BEFORE = 32;

const clamp = (value: number, most: number) => Math.max(0, Math.min(value, most));

/** Where the thumb of a list's scrollbar stands; null for a list that needs none. */
export function scrollThumb({ height, contentHeight, offset }: Scrolled) {
  const farthest = contentHeight - height;
  if (height <= 0 || farthest <= 0) return null;
  const length = Math.max(SHORTEST_THUMB, Math.min(height, (height * height) / contentHeight));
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

/** The lowest section that the top of the screen has reached. Sections that haven't been drawn have no top yet. */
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

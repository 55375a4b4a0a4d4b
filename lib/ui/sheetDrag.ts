/** A sheet closes when it is dragged down this far (points) or this fast (points per millisecond). */
export interface DragLimits {
  distance: number;
  speed: number;
}

const MIN_DRAG = 6;

/** True for a clear downward drag. Taps and sideways swipes are left to whatever is under the finger. */
export const isDownwardDrag = (dx: number, dy: number) => dy > MIN_DRAG && dy > 1.15 * Math.abs(dx);

/** Whether the sheet closes when the finger is lifted. */
export const shouldDismiss = (dy: number, speed: number, limits: DragLimits) =>
  dy > limits.distance || speed > limits.speed;

/** How far (points) or how fast (points a millisecond) a sheet is pulled down before it leaves. */
export interface DragLimits {
  distance: number;
  speed: number;
}

const SMALLEST_PULL = 6;

/** Clearly downwards: whatever lies under the finger keeps its taps and its sideways moves. */
export const isPull = (dx: number, dy: number) => dy > SMALLEST_PULL && dy > 1.15 * Math.abs(dx);

export const isLetGo = (dy: number, speed: number, limits: DragLimits) =>
  dy > limits.distance || speed > limits.speed;

/** Start position of a video. Its very first frame is often black. */
export const OPENED_AT_S = 0.05;

/** The time in seconds of the frame that a still picture of a video shows. The duration may be unknown. */
export const stillMoment = (duration: number) =>
  Number.isFinite(duration) && duration > 0 ? Math.min(0.25, duration / 2) : OPENED_AT_S;

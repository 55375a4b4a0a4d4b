/** Start position of a video. Its very first frame is often black. */
export const START_POSITION_S = 0.05;

/** The time in seconds of the frame that a still picture of a video shows. The duration may be unknown. */
export const thumbnailTime = (duration: number) =>
  Number.isFinite(duration) && duration > 0 ? Math.min(0.25, duration / 2) : START_POSITION_S;

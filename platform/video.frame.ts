/** Where a video is opened: the very first frame is often black. */
export const OPENED_AT_S = 0.05;

/** The moment whose frame stands for a video, in seconds; its duration may not be known yet. */
export const stillMoment = (duration: number) =>
  Number.isFinite(duration) && duration > 0 ? Math.min(0.25, duration / 2) : OPENED_AT_S;

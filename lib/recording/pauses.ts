import type { LiveRecordingState } from './types';

type Pauses = Pick<LiveRecordingState, 'pauseStartMs' | 'finishedPauses' | 'clockAheadMs'>;

/** Converts a time on the phone's clock to GPS time. */
export const toGpsTime = (phoneMs: number, { clockAheadMs }: Pick<LiveRecordingState, 'clockAheadMs'>) =>
  phoneMs - (clockAheadMs ?? 0);

/**
 * Whether the user had paused the recording at this GPS time. Positions may arrive minutes late, so the time
 * of their arrival says nothing.
 */
export function wasPausedAt(timeMs: number, state: Pauses): boolean {
  const { pauseStartMs, finishedPauses } = state;
  if (pauseStartMs !== null && timeMs >= toGpsTime(pauseStartMs, state)) return true;
  return finishedPauses.some(({ startMs, endMs }) => timeMs >= startMs && timeMs < endMs);
}

/** Whether a pause ended between these GPS times. */
export const hasPauseBetween = (fromMs: number, toMs: number, { finishedPauses }: Pauses) =>
  finishedPauses.some(({ endMs }) => endMs > fromMs && endMs <= toMs);

/** The length of all pauses after this GPS time. */
export const pausedMsAfter = (timeMs: number, finishedPauses: Pauses['finishedPauses']) =>
  finishedPauses.reduce((sum, { startMs, endMs }) => sum + Math.max(0, endMs - Math.max(startMs, timeMs)), 0);

/** Ends the running pause at this time on the phone's clock. Returns what changes. */
export function endPause(
  state: Pauses & Pick<LiveRecordingState, 'pausedMs'>,
  nowMs: number,
): Partial<LiveRecordingState> {
  const { pauseStartMs, pausedMs, finishedPauses } = state;
  if (pauseStartMs === null) return {};
  const pause = { startMs: toGpsTime(pauseStartMs, state), endMs: toGpsTime(nowMs, state) };
  return {
    pauseStartMs: null,
    pausedMs: pausedMs + nowMs - pauseStartMs,
    finishedPauses: [...finishedPauses, pause],
  };
}

/**
 * Corrects the last pause after the phone's clock was set by `changeMs`. If that happened while no positions came, the
 * pause has got an impossible end: before its start, or in the future. Returns what changes.
 */
export function correctPause(
  { pausedMs, finishedPauses }: Pick<LiveRecordingState, 'pausedMs' | 'finishedPauses'>,
  changeMs: number,
  fixMs: number,
): Partial<LiveRecordingState> {
  const pause = finishedPauses.at(-1);
  if (!pause || (pause.endMs >= pause.startMs && pause.endMs <= fixMs)) return {};
  const corrected = { ...pause, endMs: pause.endMs - changeMs };
  return { pausedMs: pausedMs - changeMs, finishedPauses: [...finishedPauses.slice(0, -1), corrected] };
}

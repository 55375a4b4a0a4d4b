import type { RecorderSeat } from './recorderSeat.types';

/** Lets a test open the app in another tab first. */
export const seat = { isFree: true };

export const recorderSeat = { take: async () => seat.isFree } satisfies RecorderSeat;

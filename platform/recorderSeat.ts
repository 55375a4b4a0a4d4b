import type { RecorderSeat } from './recorderSeat.types';

/** A phone runs one copy of the app. */
export const recorderSeat = { take: async () => true, taken: async () => {} } satisfies RecorderSeat;

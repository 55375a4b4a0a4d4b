import type { RecorderSeat } from './recorderSeat.types';

/** A phone runs only one copy of the app, which may always record. */
export const recorderSeat = { take: async () => true, taken: async () => {} } satisfies RecorderSeat;

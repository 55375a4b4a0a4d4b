import type { RecorderLock } from './recorderLock.types';

/** A phone runs only one copy of the app, which may always record. */
export const recorderLock = { tryAcquire: async () => true, acquire: async () => {} } satisfies RecorderLock;

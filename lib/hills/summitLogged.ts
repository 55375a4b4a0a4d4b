import { createSignal } from '@/lib/signal';

/** The walker has ticked a hill off, or taken that back: progress shown elsewhere no longer holds. */
export const summitLogged = createSignal();

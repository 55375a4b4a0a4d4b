import { createSignal } from '@/lib/signal';

const changes = createSignal();

/**
 * Whoever keeps something of an account lets it go here. Called as a change begins and again once the session is
 * gone: an answer of the old account may still have come in between.
 */
export const whenAccountChanges = changes.subscribe;

export const forgetAccount = changes.emit;

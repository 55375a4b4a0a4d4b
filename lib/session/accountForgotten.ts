import { createSignal } from '@/lib/signal';

const changes = createSignal();

/**
 * Whoever keeps something of an account lets it go here. Called as a change begins and again once the session is
 * gone: an answer of the old account may still have come in between.
 */
export const whenAccountChanges = changes.subscribe;

export const forgetAccount = changes.emit;

let changesSoFar = 0;
changes.subscribe(() => {
  changesSoFar += 1;
});

/**
 * For work of many requests, each of which is made as whoever is signed in then: whether that is still the account
 * for which the work began.
 */
export function rememberAccount(): () => boolean {
  const begunAt = changesSoFar;
  return () => begunAt === changesSoFar;
}

import { createSignal } from '@/lib/signal';

const changes = createSignal();

/**
 * Everything that keeps an account's data must subscribe here, and forget the data when the listener is
 * called. That happens when a change of account begins, and again once the session is gone, since an answer
 * for the old account may have arrived in between.
 */
export const onAccountChange = changes.subscribe;

export const forgetAccount = changes.emit;

let changesSoFar = 0;
changes.subscribe(() => {
  changesSoFar += 1;
});

/**
 * For work that takes several requests. Call it at the start: the returned function tells whether it is still
 * the same account.
 */
export function createAccountCheck(): () => boolean {
  const begunAt = changesSoFar;
  return () => begunAt === changesSoFar;
}

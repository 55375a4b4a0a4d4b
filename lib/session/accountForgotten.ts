import { createSignal } from '@/lib/signal';

const changes = createSignal();

/**
 * For everything that keeps data of an account: the listener forgets it. It is called when a change of account begins,
 * and again once the session is gone, since an answer for the old account may have come in between.
 */
export const whenAccountChanges = changes.subscribe;

export const forgetAccount = changes.emit;

let changesSoFar = 0;
changes.subscribe(() => {
  changesSoFar += 1;
});

/**
 * For work that takes several requests. Call it at the start; what it returns tells later whether the same account is
 * still signed in.
 */
export function rememberAccount(): () => boolean {
  const begunAt = changesSoFar;
  return () => begunAt === changesSoFar;
}

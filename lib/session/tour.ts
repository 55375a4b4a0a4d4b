import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

// The flags are stored per account. Some phones still hold them under these plain names, without an account.
const SEEN = 'tour_seen';
const PENDING = 'pending_tour';

const forget = (key: string) => secureStore.remove(key).catch(() => {});

/** Whether the signed-in account has closed the tour at least once. */
export async function hasSeenAccountTour(): Promise<boolean> {
  const key = await currentAccountScopedStorageKey(SEEN);
  if (!key) return false;
  if ((await readStored(key)) === '1') return true;
  if ((await readStored(SEEN)) !== '1') return false;
  await markAccountTourSeen().catch(() => {});
  return true;
}

/** Rejects if the flag can't be saved. */
export async function markAccountTourSeen(): Promise<void> {
  const key = await currentAccountScopedStorageKey(SEEN);
  if (!key) return;
  await secureStore.set(key, '1');
  await forget(SEEN);
}

/** Makes the home feed show the tour to a new account. Rejects if the flag can't be saved. */
export async function markAccountTourPending(): Promise<void> {
  const key = await currentAccountScopedStorageKey(PENDING);
  if (key) await secureStore.set(key, '1');
}

/** Whether to show the tour now. Deletes the flag, so that the tour opens by itself only once. */
export async function takeAccountTourPending(): Promise<boolean> {
  const key = await currentAccountScopedStorageKey(PENDING);
  if (!key) return false;
  const marks = await Promise.all([readStored(key), readStored(PENDING)]);
  await Promise.all([forget(key), forget(PENDING)]);
  return marks.includes('1');
}

import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

// Earlier versions kept both flags under these plain names, for the whole phone.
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

/** Rejects when the mark can't be written. */
export async function markAccountTourSeen(): Promise<void> {
  const key = await currentAccountScopedStorageKey(SEEN);
  if (!key) return;
  await secureStore.set(key, '1');
  await forget(SEEN);
}

/** For an account that was just created: the next home feed shows it the tour. Rejects like the mark above. */
export async function markAccountTourPending(): Promise<void> {
  const key = await currentAccountScopedStorageKey(PENDING);
  if (key) await secureStore.set(key, '1');
}

/** Whether the account waits for its tour; asking ends the waiting. */
export async function takeAccountTourPending(): Promise<boolean> {
  const key = await currentAccountScopedStorageKey(PENDING);
  if (!key) return false;
  const marks = await Promise.all([readStored(key), readStored(PENDING)]);
  await Promise.all([forget(key), forget(PENDING)]);
  return marks.includes('1');
}

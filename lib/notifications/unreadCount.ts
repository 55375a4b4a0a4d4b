import { asObject } from '@/lib/api/read';
import { singleFlight } from '@/lib/async';
import { requestWithToken } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createSignal } from '@/lib/signal';
import { readSessionToken } from '@/lib/storage/accountKeys';

let count = 0;
const changed = createSignal<[count: number]>();

export const getNotificationUnreadCount = () => count;

/** Accepts any value from the service. Anything that isn't a positive number counts as 0. */
export function setNotificationUnreadCount(value: unknown) {
  const next = Math.max(0, Math.floor(Number(value)) || 0);
  if (next === count) return;
  count = next;
  changed.emit(count);
}

onAccountChange(() => setNotificationUnreadCount(0));

export const subscribeToNotificationUnreadCount = changed.subscribe;

/** Never rejects: a failure leaves the count as it is. */
export const refreshNotificationUnreadCount = singleFlight(async (givenToken?: string): Promise<number> => {
  try {
    const token = givenToken || (await readSessionToken());
    if (!token) {
      setNotificationUnreadCount(0);
      return count;
    }
    const reply = await requestWithToken(token, '/notifications?limit=10', {
      redirectOnUnauthorized: false,
      throwOnHttpError: false,
    });
    if (reply.ok) setNotificationUnreadCount(asObject(await reply.json()).unreadCount);
  } catch {}
  return count;
});

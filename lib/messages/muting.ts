import type { JsonObject } from '@/lib/api/read';
import { normaliseNativeNotificationDestination } from '@/lib/notifications/destinations';
import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

/** Mutes are stored on this phone only. Unread messages in muted conversations still count. */

function cleanConversationId(value: unknown): string | null {
  const id = String(value ?? '').trim();
  return /^\d+$/.test(id) && Number(id) > 0 ? id : null;
}

async function muteKey(id: string): Promise<string | null> {
  const name = `muted-conversation.${id}`;
  const key = await currentAccountScopedStorageKey(name);
  // A mute stored without an account would apply to every account on the phone, so it is removed.
  if (key) await secureStore.remove(`scarrowden.${name}`).catch(() => {});
  return key;
}

/** Never rejects. If the setting can't be read, the conversation counts as not muted. */
export async function isConversationMuted(conversationId: unknown): Promise<boolean> {
  const id = cleanConversationId(conversationId);
  const key = id && (await muteKey(id));
  return key ? (await readStored(key)) === '1' : false;
}

/** Rejects with a message for the user, or with the key store's own error. */
export async function setConversationMuted(conversationId: unknown, muted: boolean): Promise<void> {
  const id = cleanConversationId(conversationId);
  if (!id) throw new Error('This conversation could not be muted.');
  const key = await muteKey(id);
  if (!key) throw new Error('Sign in before changing conversation alerts.');
  await (muted ? secureStore.set(key, '1') : secureStore.remove(key));
}

/** The conversation that a notification would open. */
export function conversationIdFromNotification(data: JsonObject, title: string | null): string | null {
  const [path, query] = normaliseNativeNotificationDestination(data, title)?.split('?') ?? [];
  return path === '/(tabs)/messages'
    ? cleanConversationId(new URLSearchParams(query).get('conversationId'))
    : null;
}

export const isMutedConversationNotification = (data: JsonObject, title: string | null): Promise<boolean> =>
  isConversationMuted(conversationIdFromNotification(data, title));

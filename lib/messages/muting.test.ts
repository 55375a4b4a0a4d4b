import { beforeEach, expect, it } from 'vitest';
import { secureStore } from '@/platform/secureStore';
import { isConversationMuted, isMutedConversationNotification, setConversationMuted } from './muting';

beforeEach(() => secureStore.set('user_id', 'ann'));

it('mutes a conversation for one account on this phone', async () => {
  await setConversationMuted(12, true);
  expect(await Promise.all([12, ' 12 ', '012', 13].map(isConversationMuted))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  await secureStore.set('user_id', 'ben');
  expect(await isConversationMuted(12)).toBe(false);
  await secureStore.set('user_id', 'ann');
  await setConversationMuted(12, false);
  expect(await isConversationMuted(12)).toBe(false);
});

it('forgets what an earlier version muted for everyone', async () => {
  await secureStore.set('scarrowden.muted-conversation.12', '1');
  expect(await isConversationMuted(12)).toBe(false);
  expect(await secureStore.get('scarrowden.muted-conversation.12')).toBeNull();
});

it.each([0, -3, 1.5, '', null, 'abc'])('refuses %j as a conversation', async (id) => {
  expect(await isConversationMuted(id)).toBe(false);
  await expect(setConversationMuted(id, true)).rejects.toThrow('This conversation could not be muted.');
});

it('needs an account', async () => {
  await secureStore.remove('user_id');
  expect(await isConversationMuted(12)).toBe(false);
  await expect(setConversationMuted(12, true)).rejects.toThrow(
    'Sign in before changing conversation alerts.',
  );
});

it.each([
  [{ conversationId: '12' }, true],
  [{ url: '/messages?c=12' }, true],
  [{ conversationId: 13 }, false],
  [{ conversationId: 12, importComplete: true }, false],
  [{ screen: '/(tabs)/messages' }, false],
  [{ activityId: 12 }, false],
])('with conversation 12 muted, %j is silent: %s', async (data, isSilent) => {
  await setConversationMuted(12, true);
  expect(await isMutedConversationNotification(data, null)).toBe(isSilent);
});

import { expect, it } from 'vitest';
import { accountScopedStorageKey } from './accountKeys';

it.each([
  [' 42 ', 'tour_seen', 'scarrowden.account.42.tour_seen'],
  [42, 'muted-conversation.7', 'scarrowden.account.42.muted-conversation.7'],
  ['4.2', 'tour_seen', null],
  ['../42', 'tour_seen', null],
  ['a'.repeat(129), 'tour_seen', null],
  [null, 'tour_seen', null],
  ['42', 'tour/seen', null],
  ['42', 'a'.repeat(161), null],
])('account %j, name %j: %s', (owner, name, key) => expect(accountScopedStorageKey(owner, name)).toBe(key));

import { expect, test, vi } from 'vitest';
import { fmtDateLabel, fmtTime, sameDay, timeAgo } from './labels';
import { normaliseConversationSummaries, normaliseMessageRoute, normaliseMessages } from './records';

const moira = { id: 4, name: 'Moira' };

test('conversations that can be opened are kept, with sound values', () => {
  const read = (row: object) =>
    normaliseConversationSummaries([{ id: 1, otherParticipants: [moira], ...row }])[0];
  expect(read({ id: '12' })).toMatchObject({ id: 12, status: 'active', createdById: '', lastMessage: null });
  for (const id of [0, -3, 1.5, 'abc', null]) expect(read({ id })).toBeUndefined();
  for (const [sent, kept] of [
    [-4, 0],
    [2.7, 2],
    [250_000, 100_000],
    ['7', 7],
  ]) {
    expect(read({ unreadCount: sent })?.unreadCount).toBe(kept);
  }
  expect(read({ otherParticipants: [{ name: 'Nobody' }] })).toBeUndefined();
  expect(read({ otherParticipants: [], isGroup: true })?.otherParticipants).toEqual([]);
  expect(read({ lastMessage: [] })?.lastMessage).toBeNull();
  expect(read({ lastMessage: { sharedRouteId: '0', createdAt: 'soon' } })?.lastMessage).toEqual({
    content: null,
    createdAt: '',
    senderName: null,
    sharedRouteId: null,
  });
});

test('messages keep their ids as texts and drop what has none', () => {
  const read = normaliseMessages([
    { id: 0, senderId: 42, sender: 'Moira' },
    { id: true },
    { id: '' },
    { content: 'Without an id' },
    {
      id: 'a',
      sender: moira,
      sharedRoute: { id: 3, name: '', distance: '1200', ascent: -1, completed: 'false' },
    },
  ]);
  expect(read.map(({ id, senderId, sender }) => [id, senderId, sender?.id])).toEqual([
    ['0', '42', undefined],
    ['a', '', '4'],
  ]);
  expect(read[1]?.sharedRoute).toMatchObject({ distance: 1200, ascent: null, completed: true });
  expect(normaliseMessageRoute({ id: 0, name: 'Fell' })).toBeNull();
});

test('times are told as a chat tells them', () => {
  vi.useFakeTimers({ now: new Date(2027, 2, 29, 12, 30) });
  const ago = (seconds: number) => new Date(Date.now() - seconds * 1000).toISOString();
  expect([-300, 59, 3599, 7 * 86_400 - 3600].map((seconds) => timeAgo(ago(seconds)))).toEqual([
    'now',
    'now',
    '59m',
    '6d',
  ]);
  expect([timeAgo(ago(7 * 86_400)), timeAgo('')]).toEqual(['22 Mar', 'Recently']);
  const at = (day: number, hour: number, minute: number) =>
    new Date(2027, 2, day, hour, minute).toISOString();
  expect([at(29, 0, 1), at(28, 23, 59), at(27, 14, 7), ''].map(fmtDateLabel)).toEqual([
    'Today',
    'Yesterday',
    '27 Mar 14:07',
    'Recent',
  ]);
  expect([fmtTime(at(1, 9, 5)), fmtTime('')]).toEqual(['09:05', '--:--']);
  expect([sameDay(at(1, 0, 0), at(1, 23, 59)), sameDay('', '')]).toEqual([true, false]);
  vi.useRealTimers();
});

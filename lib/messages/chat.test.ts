import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { asObject } from '@/lib/api/read';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { shownDialogs as told } from '@/platform/dialog.node';
import { secureStore } from '@/platform/secureStore';
import { createChat } from './chat';
import { createDraft } from './draft';

const PAGE = 50;

/** Plays a service with one conversation. Each message's text is its id. */
function service(count: number) {
  const kept = Array.from({ length: count }, (_, index) => index + 1);
  const made = new Set<string | null>();
  const control = { kept, isDown: false, losesAnswers: false, deleted: false };
  const page = (ids: number[]) => {
    const first = ids[0]!;
    return {
      messages: ids.map((id) => ({
        id,
        content: String(id),
        createdAt: new Date(id * 60_000).toISOString(),
      })),
      pagination: { hasMoreBefore: kept.some((id) => id < first), nextBeforeMessageId: first },
    };
  };
  const requests = answerRequests(({ method, path, headers, body }) => {
    if (control.isDown) noConnection();
    if (control.deleted) return 404;
    if (method === 'POST') {
      const key = headers.get('Idempotency-Key');
      if (!made.has(key)) kept.push(Number(asObject(body).content ?? asObject(body).sharedRouteId));
      made.add(key);
      return control.losesAnswers ? noConnection() : {};
    }
    const query = new URLSearchParams(path.split('?')[1]);
    const before = Number(query.get('beforeMessageId'));
    if (before) return page(kept.filter((id) => id < before).slice(-100));
    const target = kept.indexOf(Number(query.get('messageId')));
    if (!query.has('messageId')) return page(kept.slice(-PAGE));
    return target < 0 ? 404 : page(kept.slice(Math.max(0, target - 25), target + 25));
  });
  return { ...requests, control };
}

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index);

function open(targetMessageId: string | null = null) {
  const onUnavailable = vi.fn();
  const { keys, write } = createDraft();
  const chat = createChat({ conversationId: '7', targetMessageId, onUnavailable, keys });
  const close = chat.open();
  const shown = () => chat.store.getState().thread.messages.map(({ id }) => Number(id));
  return { ...chat, write, close, shown, onUnavailable };
}

const settled = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

beforeEach(async () => {
  vi.useFakeTimers();
  await secureStore.set('api_token', 'token');
});
afterEach(() => {
  vi.useRealTimers();
});

test('asks every five seconds while somebody looks, and draws anew only when something has changed', async () => {
  const { control, taken } = service(60);
  const chat = open();
  const leave = chat.markOnScreen();
  await settled();
  expect(chat.shown()).toEqual(range(11, 60));
  const before = chat.store.getState().thread;
  await settled(5000);
  expect(chat.store.getState().thread).toBe(before);
  control.kept.push(61);
  control.kept.splice(control.kept.indexOf(30), 1);
  await settled(5000);
  expect(chat.shown()).toEqual(range(11, 61).filter((id) => id !== 30));
  expect(taken()).toHaveLength(3);
  leave();
  await settled(60_000);
  expect(taken()).toEqual([]);
});

test('history comes page by page, keeps its place and takes new messages on the way', async () => {
  const { control } = service(300);
  const chat = open();
  await chat.refresh();
  const older = chat.loadOlderMessages();
  control.kept.push(301);
  await Promise.all([older, chat.refresh()]);
  expect(chat.shown()).toEqual(range(151, 301));
  await chat.loadOlderMessages();
  await chat.loadOlderMessages();
  await chat.loadOlderMessages();
  expect(chat.shown()).toEqual(range(1, 301));
  control.isDown = true;
  await chat.refresh();
  expect(chat.store.getState()).toMatchObject({ status: 'ready' });
});

test('a message opened far back, or a phone that was away, leaves no gap', async () => {
  const { control, taken } = service(500);
  const chat = open('100');
  await chat.refresh();
  expect(chat.shown()).toEqual(range(75, 124));
  await chat.refresh();
  expect(chat.shown()).toEqual(range(51, 500));
  control.kept.push(...range(501, 800));
  taken();
  await chat.refresh();
  expect(chat.shown()).toEqual(range(51, 800));
  expect(taken()).toHaveLength(4);
});

test('older messages that can’t be loaded are asked for once, and again when the user wants it', async () => {
  const { control, taken } = service(200);
  const chat = open();
  await chat.refresh();
  control.isDown = true;
  taken();
  told.length = 0;
  // The list asks at every change of its height.
  for (let times = 0; times < 3; times++) await chat.loadOlderMessages();
  expect(taken()).toHaveLength(1);
  expect(told).toHaveLength(1);
  control.isDown = false;
  await chat.retryOlderMessages();
  await chat.loadOlderMessages();
  expect(chat.shown()).toEqual(range(1, 200));
});

test('a message that has gone meanwhile leads to the newest ones', async () => {
  service(80);
  const chat = open('999');
  await chat.refresh();
  expect(chat.shown()).toEqual(range(31, 80));
  expect(chat.onUnavailable).not.toHaveBeenCalled();
});

test('only a refusal before anything was read means that the conversation is gone', async () => {
  const { control } = service(5);
  const chat = open();
  control.isDown = true;
  await chat.refresh();
  expect(chat.store.getState()).toMatchObject({
    status: 'error',
    message: expect.stringContaining('connect'),
  });
  control.isDown = false;
  await chat.refresh();
  control.deleted = true;
  await chat.refresh();
  expect(chat.shown()).toHaveLength(5);
  expect(chat.onUnavailable).not.toHaveBeenCalled();
  const late = open();
  await late.refresh();
  expect(late.onUnavailable).toHaveBeenCalledOnce();
});

test('a message whose answer was lost stands there once; another text is another message', async () => {
  const { control } = service(1);
  const chat = open();
  await chat.refresh();
  control.losesAnswers = true;
  expect(await chat.sendMessage({ content: '2' })).toBe(false);
  expect(told.at(-1)).toContain('Message not sent');
  control.losesAnswers = false;
  // Sharing a route between the two tries must not change how the text message is retried.
  expect(await chat.sendMessage({ content: '', sharedRouteId: 3 })).toBe(true);
  expect(await chat.sendMessage({ content: '2' })).toBe(true);
  expect(await chat.sendMessage({ content: '4' })).toBe(true);
  await chat.refresh();
  expect(chat.shown()).toEqual([1, 2, 3, 4]);
  // The user has seen the message in the chat, emptied the field and later says the same again.
  control.losesAnswers = true;
  await chat.sendMessage({ content: '5' });
  control.losesAnswers = false;
  chat.write('');
  await chat.sendMessage({ content: '5' });
  await chat.refresh();
  expect(control.kept).toEqual([1, 2, 3, 4, 5, 5]);
  // The user sees the failure even after leaving the chat.
  const sending = chat.sendMessage({ content: '6' });
  control.isDown = true;
  chat.close();
  told.length = 0;
  expect(await sending).toBe(false);
  expect(told.at(-1)).toContain('Message not sent');
});

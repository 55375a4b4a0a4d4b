import { asObject, readTime } from '@/lib/api/read';
import { type ChatMessage, MAX_MESSAGES, normaliseMessages } from './records';

/** A stretch of a conversation without gaps, oldest message first. */
export interface Thread {
  messages: ChatMessage[];
  /** The service has more messages before this id. Null if there are none. */
  olderCursor: number | null;
}

export const EMPTY_THREAD: Thread = { messages: [], olderCursor: null };

export function readThread(reply: unknown): Thread {
  const { messages, pagination } = asObject(reply);
  // A reply without a list of messages is an error, not an empty conversation.
  if (!Array.isArray(messages)) throw new Error('This conversation could not be read.');
  const { hasMoreBefore, nextBeforeMessageId } = asObject(pagination);
  const hasCursor = hasMoreBefore && Number.isInteger(nextBeforeMessageId) && nextBeforeMessageId !== 0;
  return {
    messages: inOrder(normaliseMessages(messages)),
    olderCursor: hasCursor ? Number(nextBeforeMessageId) : null,
  };
}

/**
 * Sorts by time, then by id. A message without a readable time takes the time of the message before it by id.
 * Comparing some messages by time and others by id could make the order circular.
 */
function inOrder(messages: ChatMessage[]): ChatMessage[] {
  const byId = messages
    .map((message) => ({ message, id: Number(message.id) || 0, time: readTime(message.createdAt) }))
    .sort((a, b) => a.id - b.id);
  let last = byId.find(({ time }) => time !== null)?.time ?? 0;
  const timed = byId.map((entry) => {
    last = entry.time ?? last;
    return { ...entry, time: last };
  });
  return timed.sort((a, b) => a.time - b.time || a.id - b.id).map(({ message }) => message);
}

const idsOf = (messages: ChatMessage[]) => new Set(messages.map(({ id }) => id));

const isSame = (a: ChatMessage, b: ChatMessage) => JSON.stringify(a) === JSON.stringify(b);

/** Keeps the newest messages, up to the limit. A full list loads no older ones: they would be cut off. */
function join(messages: ChatMessage[], olderCursor: number | null): Thread {
  const isFull = messages.length >= MAX_MESSAGES;
  return {
    messages: isFull ? messages.slice(-MAX_MESSAGES) : messages,
    olderCursor: isFull ? null : olderCursor,
  };
}

/** Whether the newest messages follow the kept ones without a gap. */
export function isContiguous(kept: Thread, latest: Thread): boolean {
  const ids = idsOf(kept.messages);
  return latest.olderCursor === null || latest.messages.some(({ id }) => ids.has(id));
}

/**
 * Merges the newest messages into the kept ones: edited messages are updated, and deleted ones disappear.
 * Returns the same thread object if nothing has changed, and keeps the objects of unchanged messages, to
 * avoid needless rendering.
 */
export function withLatest(kept: Thread, latest: Thread): Thread {
  const known = new Map(kept.messages.map((message) => [message.id, message]));
  const fresh = latest.messages.map((message) => {
    const before = known.get(message.id);
    return before && isSame(before, message) ? before : message;
  });
  const isInLatest = idsOf(fresh);
  const all = inOrder([...kept.messages.filter(({ id }) => !isInLatest.has(id)), ...fresh]);
  const begin = latest.olderCursor === null ? 0 : all.findIndex(({ id }) => isInLatest.has(id));
  const messages = all.filter(({ id }, index) => index < begin || isInLatest.has(id));
  const isUnchanged =
    messages.length === kept.messages.length &&
    messages.every((message, at) => message === kept.messages[at]);
  if (isUnchanged) return kept;
  const reachesFurther = begin === 0 || kept.messages.length === 0;
  return join(messages, reachesFurther ? latest.olderCursor : kept.olderCursor);
}

/** Adds an older page before the kept messages. */
export function withOlder(kept: Thread, older: Thread): Thread {
  const ids = idsOf(kept.messages);
  const before = older.messages.filter(({ id }) => !ids.has(id));
  return join(inOrder([...before, ...kept.messages]), older.olderCursor);
}

export const hasMessage = ({ messages }: Thread, id: string): boolean =>
  messages.some((message) => message.id === id);

import { asObject, readTime } from '@/lib/api/read';
import { type ChatMessage, MOST_MESSAGES, normaliseMessages } from './records';

/** A stretch of a conversation without gaps, oldest message first. */
export interface Thread {
  messages: ChatMessage[];
  /** The message before which the service has more, or null. */
  olderCursor: number | null;
}

export const EMPTY_THREAD: Thread = { messages: [], olderCursor: null };

export function readThread(reply: unknown): Thread {
  const { messages, pagination } = asObject(reply);
  // An empty answer is no empty conversation.
  if (!Array.isArray(messages)) throw new Error('This conversation could not be read.');
  const { hasMoreBefore, nextBeforeMessageId } = asObject(pagination);
  const hasCursor = hasMoreBefore && Number.isInteger(nextBeforeMessageId) && nextBeforeMessageId !== 0;
  return {
    messages: inOrder(normaliseMessages(messages)),
    olderCursor: hasCursor ? Number(nextBeforeMessageId) : null,
  };
}

/**
 * By time, and by id where times are equal. A message whose time can't be read stands beside its neighbour by id: by
 * any other rule three messages could each come before the next.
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

/** The newest ones of both. Once the list is full, what is older would only push itself out again. */
function join(messages: ChatMessage[], olderCursor: number | null): Thread {
  const isFull = messages.length >= MOST_MESSAGES;
  return {
    messages: isFull ? messages.slice(-MOST_MESSAGES) : messages,
    olderCursor: isFull ? null : olderCursor,
  };
}

/** Whether the newest messages go on where the kept ones end. */
export function meets(kept: Thread, latest: Thread): boolean {
  const ids = idsOf(kept.messages);
  return latest.olderCursor === null || latest.messages.some(({ id }) => ids.has(id));
}

/**
 * The newest messages in place of what was known of their time: changed ones change, deleted ones go. The very same
 * thread when nothing has happened, and the same records for what hasn't changed.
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

/** With an older page before it. */
export function withOlder(kept: Thread, older: Thread): Thread {
  const ids = idsOf(kept.messages);
  const before = older.messages.filter(({ id }) => !ids.has(id));
  return join(inOrder([...before, ...kept.messages]), older.olderCursor);
}

export const holds = ({ messages }: Thread, id: string): boolean =>
  messages.some((message) => message.id === id);

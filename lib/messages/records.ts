import { normaliseMemberList } from '@/lib/api/members';
import { readDateText, readFigure, readPositiveId, readRecords } from '@/lib/api/read';
import { flag, type Read, recordReader, text, unlessFalse, written } from '@/lib/api/record';

const MAX_CONVERSATIONS = 2000;
const MAX_PARTICIPANTS = 500;
export const MAX_MESSAGES = 5000;
const MAX_UNREAD = 100_000;

const idText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).slice(0, 300) : '';

const safeDateString = (value: unknown): string => readDateText(value) ?? '';

const readUnread = (value: unknown): number =>
  Math.min(MAX_UNREAD, Math.max(0, Math.floor(readFigure(value) ?? 0)));

const readSummary = recordReader(
  {
    id: readPositiveId,
    name: text(500, ''),
    groupImage: text(4096),
    isGroup: flag,
    /** A message request that waits for this user's answer. */
    isRequest: flag,
    /** "active" or "request". */
    status: written(100, 'active'),
    createdById: idText,
    unreadCount: readUnread,
    otherParticipants: (value) => normaliseMemberList(value, MAX_PARTICIPANTS),
    lastMessage: recordReader({
      content: written(20_000),
      createdAt: safeDateString,
      senderName: text(500),
      sharedRouteId: readPositiveId,
    }),
  },
  'id',
);

export type ConversationSummary = Read<typeof readSummary>;

/** Drops private conversations that don't name the other person. */
export const normaliseConversationSummaries = (value: unknown, max = MAX_CONVERSATIONS) =>
  readRecords(value, max, readSummary).filter(
    ({ isGroup, otherParticipants }) => isGroup || otherParticipants.length > 0,
  );

/** The service sends null for a missing length, which is read as 0. Any other invalid value becomes null. */
function readLength(value: unknown): number | null {
  const metres = value === null ? 0 : readFigure(value);
  return metres !== null && metres >= 0 ? metres : null;
}

export const normaliseMessageRoute = recordReader(
  {
    id: readPositiveId,
    name: written(500),
    /** Metres. */
    distance: readLength,
    ascent: readLength,
    activityType: text(100),
    /** True for an activity, false for a planned route. */
    completed: unlessFalse,
  },
  'id',
  'name',
);

export type ChatSharedRoute = Read<typeof normaliseMessageRoute>;

export const normaliseMessageRoutes = (value: unknown, limit = 10_000): ChatSharedRoute[] =>
  readRecords(value, limit, normaliseMessageRoute);

const readMessage = recordReader({
  id: idText,
  content: written(20_000),
  /** Empty when the time is unknown. */
  createdAt: safeDateString,
  mediaUrl: text(4096),
  /** "image", "video", "audio", "gpx" or "file". */
  mediaType: text(100),
  senderId: idText,
  sender: (value) => normaliseMemberList([value], 1)[0] ?? null,
  sharedRoute: normaliseMessageRoute,
  /** The message shared a route or activity that can no longer be shown. */
  sharedRouteUnavailable: flag,
});

export type ChatMessage = Read<typeof readMessage>;

export const normaliseMessages = (value: unknown, limit = MAX_MESSAGES): ChatMessage[] =>
  readRecords(value, limit, readMessage).filter(({ id }) => id);

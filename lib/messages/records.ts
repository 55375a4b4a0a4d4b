import { normaliseMemberList } from '@/lib/api/members';
import { readDateText, readOptionalNumber, readPositiveId, readRecords } from '@/lib/api/read';
import { isNotFalse, isTrue, type Read, rawText, recordReader, text } from '@/lib/api/record';

const MAX_CONVERSATIONS = 2000;
const MAX_PARTICIPANTS = 500;
export const MAX_MESSAGES = 5000;
const MAX_UNREAD = 100_000;

const idText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).slice(0, 300) : '';

const safeDateString = (value: unknown): string => readDateText(value) ?? '';

const readUnread = (value: unknown): number =>
  Math.min(MAX_UNREAD, Math.max(0, Math.floor(readOptionalNumber(value) ?? 0)));

const readSummary = recordReader(
  {
    id: readPositiveId,
    name: text(500, ''),
    groupImage: text(4096),
    isGroup: isTrue,
    /** A message request that waits for this user's answer. */
    isRequest: isTrue,
    /** "active" or "request". */
    status: rawText(100, 'active'),
    createdById: idText,
    unreadCount: readUnread,
    otherParticipants: (value) => normaliseMemberList(value, MAX_PARTICIPANTS),
    lastMessage: recordReader({
      content: rawText(20_000),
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
  const metres = value === null ? 0 : readOptionalNumber(value);
  return metres !== null && metres >= 0 ? metres : null;
}

export const normaliseMessageRoute = recordReader(
  {
    id: readPositiveId,
    name: rawText(500),
    /** Metres. */
    distance: readLength,
    ascent: readLength,
    activityType: text(100),
    /** True for an activity, false for a planned route. */
    completed: isNotFalse,
  },
  'id',
  'name',
);

export type ChatSharedRoute = Read<typeof normaliseMessageRoute>;

export const normaliseMessageRoutes = (value: unknown, limit = 10_000): ChatSharedRoute[] =>
  readRecords(value, limit, normaliseMessageRoute);

const readMessage = recordReader({
  id: idText,
  content: rawText(20_000),
  /** Empty when the time is unknown. */
  createdAt: safeDateString,
  mediaUrl: text(4096),
  /** "image", "video", "audio", "gpx" or "file". */
  mediaType: text(100),
  senderId: idText,
  sender: (value) => normaliseMemberList([value], 1)[0] ?? null,
  sharedRoute: normaliseMessageRoute,
  /** The message shared a route or activity that can no longer be shown. */
  sharedRouteUnavailable: isTrue,
});

export type ChatMessage = Read<typeof readMessage>;

export const normaliseMessages = (value: unknown, limit = MAX_MESSAGES): ChatMessage[] =>
  readRecords(value, limit, readMessage).filter(({ id }) => id);

import { type MemberSummary, normaliseMemberList } from '@/lib/api/members';
import {
  asText,
  boundedObjectArray,
  cutText,
  isObject,
  readDateText,
  readFigure,
  readPositiveId,
  readRecords,
} from '@/lib/api/read';

export interface ConversationSummary {
  id: number;
  name: string;
  groupImage: string | null;
  isGroup: boolean;
  /** A message request that waits for this user's answer. */
  isRequest: boolean;
  /** "active" or "request". */
  status: string;
  createdById: string;
  unreadCount: number;
  otherParticipants: MemberSummary[];
  lastMessage: {
    content: string | null;
    createdAt: string;
    senderName: string | null;
    sharedRouteId: number | null;
  } | null;
}

export interface ChatSharedRoute {
  id: number;
  name: string;
  /** Metres. */
  distance: number | null;
  ascent: number | null;
  activityType: string | null;
  /** An activity; otherwise a planned route. */
  completed: boolean;
}

export interface ChatMessage {
  id: string;
  content: string | null;
  /** Empty when the time is unknown. */
  createdAt: string;
  mediaUrl: string | null;
  /** "image", "video", "audio", "gpx" or "file". */
  mediaType: string | null;
  senderId: string;
  sender: MemberSummary | null;
  sharedRoute: ChatSharedRoute | null;
  /** It shared something that can no longer be shown. */
  sharedRouteUnavailable: boolean;
}

const MOST_CONVERSATIONS = 2000;
const MOST_PARTICIPANTS = 500;
export const MOST_MESSAGES = 5000;
const MOST_UNREAD = 100_000;

const idText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).slice(0, 300) : '';

const safeDateString = (value: unknown): string => readDateText(value) ?? '';

const readUnread = (value: unknown): number =>
  Math.min(MOST_UNREAD, Math.max(0, Math.floor(readFigure(value) ?? 0)));

const readLastMessage = (value: unknown): ConversationSummary['lastMessage'] =>
  isObject(value)
    ? {
        content: asText(value.content, 20_000),
        createdAt: safeDateString(value.createdAt),
        senderName: cutText(value.senderName, 500),
        sharedRouteId: readPositiveId(value.sharedRouteId),
      }
    : null;

export const normaliseConversationSummaries = (value: unknown, max = MOST_CONVERSATIONS) =>
  readRecords(value, max, (row): ConversationSummary | null => {
    const id = readPositiveId(row.id);
    const isGroup = row.isGroup === true;
    const otherParticipants = normaliseMemberList(row.otherParticipants, MOST_PARTICIPANTS);
    // A conversation of two always names the other one.
    if (id === null || (!isGroup && otherParticipants.length === 0)) return null;
    return {
      id,
      name: cutText(row.name, 500) ?? '',
      groupImage: cutText(row.groupImage, 4096),
      isGroup,
      isRequest: row.isRequest === true,
      status: asText(row.status, 100) ?? 'active',
      createdById: idText(row.createdById),
      unreadCount: readUnread(row.unreadCount),
      otherParticipants,
      lastMessage: readLastMessage(row.lastMessage),
    };
  });

/** 0 for a missing length, as the service writes it; anything that is no length is none. */
function readLength(value: unknown): number | null {
  const metres = value === null ? 0 : readFigure(value);
  return metres !== null && metres >= 0 ? metres : null;
}

export function normaliseMessageRoute(value: unknown): ChatSharedRoute | null {
  if (!isObject(value)) return null;
  const id = readPositiveId(value.id);
  if (id === null || typeof value.name !== 'string') return null;
  return {
    id,
    name: value.name.slice(0, 500),
    distance: readLength(value.distance),
    ascent: readLength(value.ascent),
    activityType: cutText(value.activityType, 100),
    completed: value.completed !== false,
  };
}

export const normaliseMessageRoutes = (value: unknown, limit = 10_000): ChatSharedRoute[] =>
  readRecords(value, limit, normaliseMessageRoute);

export const normaliseMessages = (value: unknown, limit = MOST_MESSAGES): ChatMessage[] =>
  boundedObjectArray(value, limit).flatMap((message) => {
    const id = idText(message.id);
    if (!id) return [];
    return {
      id,
      content: asText(message.content, 20_000),
      createdAt: safeDateString(message.createdAt),
      mediaUrl: cutText(message.mediaUrl, 4096),
      mediaType: cutText(message.mediaType, 100),
      senderId: idText(message.senderId),
      sender: normaliseMemberList([message.sender], 1)[0] ?? null,
      sharedRoute: normaliseMessageRoute(message.sharedRoute),
      sharedRouteUnavailable: message.sharedRouteUnavailable === true,
    };
  });

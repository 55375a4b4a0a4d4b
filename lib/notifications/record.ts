import { asText, isObject, readPositiveId, readRecords, readText, readTime } from '@/lib/api/read';
import { isTrue, type Read, recordReader, trimmedText } from '@/lib/api/record';

const STATUSES = ['pending', 'accepted', 'rejected', 'declined'] as const;

export type AnswerStatus = (typeof STATUSES)[number];

const cleanText = (value: unknown, fallback: string, length: number) => readText(value, length) ?? fallback;

const safeDate = (value: unknown) => new Date(readTime(asText(value)) ?? 0).toISOString();

const safeStatus = (value: unknown) => STATUSES.find((status) => status === value) ?? null;

/** Some members have a name instead of a number as their id. */
function memberId(value: unknown): string | null {
  const id = typeof value === 'number' ? String(value) : (asText(value)?.trim() ?? '');
  return /^[\w-]{1,128}$/.test(id) ? id : null;
}

function readType(value: unknown) {
  const type = cleanText(value, '', 64).toLowerCase();
  return /^[a-z\d_]+$/.test(type) ? type : 'notification';
}

/** A follow request or an invitation, with the user's answer. */
const readAsked = recordReader({ id: readPositiveId, status: safeStatus }, 'id');

interface Face {
  name: string;
  image: string | null;
}

function readActor(value: unknown): (Face & { id: string | null; profile: Face | null }) | null {
  if (!isObject(value)) return null;
  const profile = isObject(value.profile) ? value.profile : null;
  const fallback = cleanText(profile?.name ?? value.name, 'Someone', 120);
  const face = ({ name, image }: { name?: unknown; image?: unknown }): Face => ({
    name: cleanText(name, fallback, 120),
    image: asText(image, 2048),
  });
  return { id: memberId(value.id), ...face(value), profile: profile && face(profile) };
}

const readNotification = recordReader(
  {
    id: readPositiveId,
    type: readType,
    message: trimmedText(1000, ''),
    activityName: trimmedText(200, ''),
    /** 1 January 1970 if the service sent no time. */
    createdAt: safeDate,
    isRead: isTrue,
    actor: readActor,
    forum: recordReader({ postId: readPositiveId, replyId: readPositiveId }, 'postId'),
    follow: readAsked,
    participant: readAsked,
    routeId: readPositiveId,
    activityId: readPositiveId,
    commentId: readPositiveId,
    link: trimmedText(2048, ''),
    url: trimmedText(2048, ''),
    screen: trimmedText(2048, ''),
  },
  'id',
);

export type AppNotification = Read<typeof readNotification>;

/** The limit also counts entries without an id, which are dropped. */
export const normaliseNotifications = (list: unknown, limit = 10_000): AppNotification[] =>
  readRecords(list, limit, readNotification);

import { asObject, asText, isObject, readPositiveId, readRecords, readText, readTime } from '@/lib/api/read';

const STATUSES = ['pending', 'accepted', 'rejected', 'declined'] as const;

export type AnswerStatus = (typeof STATUSES)[number];

/** Something that waits for an answer, or has had one. */
export interface Asked {
  id: number;
  status: AnswerStatus | null;
}

interface Face {
  name: string;
  image: string | null;
}

export interface AppNotification {
  id: number;
  type: string;
  message: string;
  activityName: string;
  /** The epoch when the service gave no time. */
  createdAt: string;
  isRead: boolean;
  actor: (Face & { id: string | null; profile: Face | null }) | null;
  forum: { postId: number; replyId: number | null } | null;
  follow: Asked | null;
  participant: Asked | null;
  routeId: number | null;
  activityId: number | null;
  commentId: number | null;
  link: string;
  url: string;
  screen: string;
}

const cleanText = (value: unknown, fallback: string, length: number) => readText(value, length) ?? fallback;

const safeDate = (value: unknown) => new Date(readTime(asText(value)) ?? 0).toISOString();

const safeStatus = (value: unknown) => STATUSES.find((status) => status === value) ?? null;

/** Some members have a name for an id. */
function memberId(value: unknown): string | null {
  const id = typeof value === 'number' ? String(value) : (asText(value)?.trim() ?? '');
  return /^[\w-]{1,128}$/.test(id) ? id : null;
}

function readType(value: unknown) {
  const type = cleanText(value, '', 64).toLowerCase();
  return /^[a-z\d_]+$/.test(type) ? type : 'notification';
}

function readAsked(value: unknown): Asked | null {
  const { id, status } = asObject(value);
  const known = readPositiveId(id);
  return known === null ? null : { id: known, status: safeStatus(status) };
}

function readActor(value: unknown): AppNotification['actor'] {
  if (!isObject(value)) return null;
  const profile = isObject(value.profile) ? value.profile : null;
  const fallback = cleanText(profile?.name ?? value.name, 'Someone', 120);
  const face = ({ name, image }: { name?: unknown; image?: unknown }): Face => ({
    name: cleanText(name, fallback, 120),
    image: asText(image, 2048),
  });
  return { id: memberId(value.id), ...face(value), profile: profile && face(profile) };
}

function readForum(value: unknown): AppNotification['forum'] {
  const { postId, replyId } = asObject(value);
  const id = readPositiveId(postId);
  return id === null ? null : { postId: id, replyId: readPositiveId(replyId) };
}

/** The bound counts the entries read, also those without an id, which are dropped. */
export const normaliseNotifications = (list: unknown, limit = 10_000): AppNotification[] =>
  readRecords(list, limit, (entry) => {
    const id = readPositiveId(entry.id);
    if (id === null) return null;
    return {
      id,
      type: readType(entry.type),
      message: cleanText(entry.message, '', 1000),
      activityName: cleanText(entry.activityName, '', 200),
      createdAt: safeDate(entry.createdAt),
      isRead: entry.isRead === true,
      actor: readActor(entry.actor),
      forum: readForum(entry.forum),
      follow: readAsked(entry.follow),
      participant: readAsked(entry.participant),
      routeId: readPositiveId(entry.routeId),
      activityId: readPositiveId(entry.activityId),
      commentId: readPositiveId(entry.commentId),
      link: cleanText(entry.link, '', 2048),
      url: cleanText(entry.url, '', 2048),
      screen: cleanText(entry.screen, '', 2048),
    };
  });

import {
  asText,
  boundedObjectArray,
  cutText,
  isObject,
  type JsonObject,
  readCount,
  readPositiveId,
  readRecords,
  readText,
} from '@/lib/api/read';
import { safeColour } from './colour';
import { normaliseFellClassifications, normaliseFellStringList } from './linkedHills';

export interface ForumUser {
  id: string | null;
  name: string;
  image: string | null;
  profile: { name: string; image: string | null } | null;
}

export interface ForumAttachment {
  id: string | null;
  url: string;
  type: 'image' | 'gpx' | '';
  name: string | null;
}

export interface ForumSharedRoute {
  id: number;
  name: string;
  /** Metres. */
  distance: number;
  ascent: number;
  coverPhotoUrl: string | null;
}

export interface ForumReply {
  id: number;
  body: string;
  createdAt: string;
  user: ForumUser | null;
  attachments: ForumAttachment[];
  children: ForumReply[];
  likeCount: number;
  helpfulCount: number;
  /** The viewer may edit and delete it. */
  canManage: boolean;
  /** Set when only its place in the tree is left. */
  deletedAt: string | null;
}

export interface ForumPost {
  id: number;
  title: string;
  body: string;
  createdAt: string;
  user: ForumUser | null;
  category: { name: string; color: string } | null;
  sharedRoute: ForumSharedRoute | null;
  attachments: ForumAttachment[];
  tags: { tag: { name: string } }[];
  replies: ForumReply[];
  fellName: string | null;
  fellSlug: string | null;
  fellClassification: string | null;
  nationalPark: string | null;
  likeCount: number;
  helpfulCount: number;
  replyCount: number;
  viewCount: number;
  isLiked: boolean;
  isHelpful: boolean;
  isBookmarked: boolean;
  isPinned: boolean;
  isLocked: boolean;
  canManage: boolean;
}

const MOST_POSTS = 5000;
const MOST_REPLIES = 5000;
const MOST_REPLIES_OF_ONE = 2000;
const REPLY_LEVELS = 6;

/** An id that is only compared and passed on: as it came, a number as its digits. */
const idText = (value: unknown): string | null => (typeof value === 'number' ? String(value) : asText(value));

// Cut first, so that a name of 500 blanks and a word is no name.
const personName = (value: unknown): string => asText(value)?.slice(0, 500).trim() || 'Walker';
const picture = (value: unknown): string | null => cutText(value, 4096);

function normaliseUser(value: unknown): ForumUser | null {
  if (!isObject(value)) return null;
  const { id, name, image, profile } = value;
  return {
    id: idText(id),
    name: personName(name),
    image: picture(image),
    profile: isObject(profile) ? { name: personName(profile.name), image: picture(profile.image) } : null,
  };
}

const normaliseAttachments = (value: unknown): ForumAttachment[] =>
  readRecords(value, 100, ({ id, url, type, name }) => {
    if (typeof url !== 'string') return null;
    return {
      id: idText(id),
      url: url.slice(0, 4096),
      type: type === 'image' || type === 'gpx' ? type : '',
      name: cutText(name, 500),
    };
  });

const normaliseTags = (value: unknown) =>
  readRecords(value, 50, ({ tag }) => {
    const name = isObject(tag) ? readText(tag.name, 200) : null;
    return name ? { tag: { name } } : null;
  });

const normaliseCategory = (value: unknown) =>
  isObject(value) ? { name: cutText(value.name, 200) ?? '', color: safeColour(value.color) } : null;

function normaliseSharedRoute(value: unknown): ForumSharedRoute | null {
  const id = isObject(value) ? readPositiveId(value.id) : null;
  if (!isObject(value) || id === null) return null;
  return {
    id,
    name: asText(value.name)?.slice(0, 500).trim() || 'Scarrowden route',
    distance: readCount(value.distance),
    ascent: readCount(value.ascent),
    coverPhotoUrl: picture(value.coverPhotoUrl),
  };
}

/**
 * The budget is one for the whole tree: a reply comes before its own replies, and those before its next sibling. Two
 * people who go on answering each other soon pass the last level: there an answer stands below what it answers.
 */
function normaliseReplies(value: unknown, budget: { left: number }, level = 1): ForumReply[] {
  const isLastLevel = level === REPLY_LEVELS;
  const entriesOf = (list: unknown) =>
    boundedObjectArray(list, Math.min(MOST_REPLIES_OF_ONE, budget.left)).reverse();
  const replies: ForumReply[] = [];
  // The next one is at the end. A long exchange is no deep recursion.
  const waiting = entriesOf(value);
  while (waiting.length > 0 && budget.left > 0) {
    const reply = waiting.pop()!;
    const id = readPositiveId(reply.id);
    if (id === null || typeof reply.body !== 'string') continue;
    budget.left -= 1;
    if (isLastLevel) waiting.push(...entriesOf(reply.children));
    replies.push({
      id,
      body: reply.body.slice(0, 20_000),
      createdAt: cutText(reply.createdAt, 100) ?? '',
      user: normaliseUser(reply.user),
      attachments: normaliseAttachments(reply.attachments),
      children: isLastLevel ? [] : normaliseReplies(reply.children, budget, level + 1),
      likeCount: readCount(reply.likeCount),
      helpfulCount: readCount(reply.helpfulCount),
      canManage: reply.canManage === true,
      deletedAt: cutText(reply.deletedAt, 100),
    });
  }
  return replies;
}

/** A post as the service describes it, or null. Lists of posts come without their replies. */
export function normaliseForumPost(value: unknown, readReplies = true): ForumPost | null {
  const post: JsonObject = isObject(value) ? value : {};
  const id = readPositiveId(post.id);
  if (id === null || typeof post.title !== 'string' || typeof post.body !== 'string') return null;
  return {
    id,
    title: post.title.slice(0, 500),
    body: post.body.slice(0, 20_000),
    createdAt: cutText(post.createdAt, 100) ?? '',
    user: normaliseUser(post.user),
    category: normaliseCategory(post.category),
    sharedRoute: normaliseSharedRoute(post.sharedRoute),
    attachments: normaliseAttachments(post.attachments),
    tags: normaliseTags(post.tags),
    replies: readReplies ? normaliseReplies(post.replies, { left: MOST_REPLIES }) : [],
    fellName: normaliseFellStringList(post.fellName),
    fellSlug: normaliseFellStringList(post.fellSlug),
    fellClassification: normaliseFellClassifications(post.fellClassification),
    nationalPark: cutText(post.nationalPark, 500),
    likeCount: readCount(post.likeCount),
    helpfulCount: readCount(post.helpfulCount),
    replyCount: readCount(post.replyCount),
    viewCount: readCount(post.viewCount),
    isLiked: post.isLiked === true,
    isHelpful: post.isHelpful === true,
    isBookmarked: post.isBookmarked === true,
    isPinned: post.isPinned === true,
    isLocked: post.isLocked === true,
    canManage: post.canManage === true,
  };
}

export function normaliseForumPosts(value: unknown, most = 100): ForumPost[] {
  const bound = Math.min(MOST_POSTS, Math.max(0, most));
  return boundedObjectArray(value, bound).flatMap((post) => normaliseForumPost(post, false) ?? []);
}

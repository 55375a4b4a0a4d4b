import { asText, boundedObjectArray, type JsonObject, readPositiveId } from '@/lib/api/read';
import {
  count,
  isTrue,
  listOf,
  named,
  type Read,
  rawText,
  recordReader,
  text,
  trimmedText,
} from '@/lib/api/record';
import { safeColour } from './colour';
import { normaliseFellClassifications, normaliseFellStringList } from './linkedHills';

const MAX_POSTS = 5000;
const MAX_REPLIES = 5000;
const MAX_REPLIES_OF_ONE = 2000;
const REPLY_LEVELS = 6;

/** Reads an id that is only compared and passed on. A number becomes a string. */
const idText = (value: unknown): string | null => (typeof value === 'number' ? String(value) : asText(value));

const image = text(4096);

/** The separate name and picture that a member can have for the forum. */
const readProfile = recordReader({ name: named('Walker'), image });

export type ForumUserProfile = Read<typeof readProfile>;

const normaliseUser = recordReader({ id: idText, name: named('Walker'), image, profile: readProfile });

export type ForumUser = Read<typeof normaliseUser>;

const readAttachment = recordReader(
  {
    id: idText,
    url: rawText(4096),
    type: (value) => (value === 'image' || value === 'gpx' ? value : ''),
    name: text(500),
  },
  'url',
);

export type ForumAttachment = Read<typeof readAttachment>;

const normaliseAttachments = listOf(100, readAttachment);

const normaliseSharedRoute = recordReader(
  {
    id: readPositiveId,
    name: named('Scarrowden route'),
    /** Metres. */
    distance: count,
    ascent: count,
    coverPhotoUrl: image,
  },
  'id',
);

export type ForumSharedRoute = Read<typeof normaliseSharedRoute>;

const normaliseCategory = recordReader({ name: text(200, ''), color: safeColour });

export type ForumCategory = Read<typeof normaliseCategory>;

const readTag = recordReader({ tag: recordReader({ name: trimmedText(200) }, 'name') }, 'tag');

export type ForumTag = Read<typeof readTag>;

/** What posts and replies have in common. */
const WRITING = {
  id: readPositiveId,
  body: rawText(20_000),
  createdAt: text(100, ''),
  user: normaliseUser,
  attachments: normaliseAttachments,
  likeCount: count,
  helpfulCount: count,
  /** Whether the viewer may edit and delete it. */
  canManage: isTrue,
};

const readReply = recordReader(
  {
    ...WRITING,
    /** Set for a deleted reply. Only its place in the tree is left. */
    deletedAt: text(100),
  },
  'id',
  'body',
);

export interface ForumReply extends Read<typeof readReply> {
  children: ForumReply[];
}

const readPost = recordReader(
  {
    ...WRITING,
    title: rawText(500),
    category: normaliseCategory,
    sharedRoute: normaliseSharedRoute,
    tags: listOf(50, readTag),
    fellName: normaliseFellStringList,
    fellSlug: normaliseFellStringList,
    fellClassification: normaliseFellClassifications,
    nationalPark: text(500),
    replyCount: count,
    viewCount: count,
    isLiked: isTrue,
    isHelpful: isTrue,
    isBookmarked: isTrue,
    isPinned: isTrue,
    isLocked: isTrue,
  },
  'id',
  'title',
  'body',
);

export interface ForumPost extends Read<typeof readPost> {
  replies: ForumReply[];
}

/**
 * Reads a tree of replies: each reply, then its own replies, then its next sibling. The whole tree shares one
 * budget. In a long exchange between two people, the replies soon pass the last level. From there on, each
 * answer becomes the next sibling of the reply that it answers.
 */
function normaliseReplies(value: unknown, budget: { left: number }, level = 1): ForumReply[] {
  const isLastLevel = level === REPLY_LEVELS;
  const entriesOf = (list: unknown) =>
    boundedObjectArray(list, Math.min(MAX_REPLIES_OF_ONE, budget.left)).reverse();
  const replies: ForumReply[] = [];
  // A stack, with the next reply at the end. It avoids a deep recursion for long exchanges.
  const waiting = entriesOf(value);
  while (waiting.length > 0 && budget.left > 0) {
    const entry = waiting.pop()!;
    const reply = readReply(entry);
    if (!reply) continue;
    budget.left -= 1;
    if (isLastLevel) waiting.push(...entriesOf(entry.children));
    replies.push({
      ...reply,
      children: isLastLevel ? [] : normaliseReplies(entry.children, budget, level + 1),
    });
  }
  return replies;
}

/** Reads a post from the service, or returns null if it is invalid. Lists of posts have no replies. */
export function normaliseForumPost(value: unknown, readReplies = true): ForumPost | null {
  const post = readPost(value);
  if (!post) return null;
  const { replies } = value as JsonObject;
  return { ...post, replies: readReplies ? normaliseReplies(replies, { left: MAX_REPLIES }) : [] };
}

export function normaliseForumPosts(value: unknown, max = 100): ForumPost[] {
  const bound = Math.min(MAX_POSTS, Math.max(0, max));
  return boundedObjectArray(value, bound).flatMap((post) => normaliseForumPost(post, false) ?? []);
}

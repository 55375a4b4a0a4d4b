import { jsonBody } from '@/lib/api/client';
import { asObject, readOptionalNumber } from '@/lib/api/read';
import { changeAsUser, fetchJsonAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import type { ForumPost } from './posts';

/** A post with its id as a string, as the feed and the post's page use it. */
export type ListedPost = Omit<ForumPost, 'id'> & { id: string };

export const listedPost = (post: ForumPost): ListedPost => ({ ...post, id: String(post.id) });

type Marks = Pick<ForumPost, 'isLiked' | 'likeCount' | 'isHelpful' | 'helpfulCount' | 'isBookmarked'>;

/** The user's likes, helpful marks and bookmarks. The feed and the posts' own pages share them. */
export const postEdits = createEdits<Marks>();

const pathOf = (id: string, what: string) => `/forum/posts/${id}/${what}`;
const request = (id: string, what: string, body: object) => () =>
  fetchJsonAsUser(pathOf(id, what), jsonBody(body));

const stepped = (count: number, isUp: boolean) => Math.max(0, count + (isUp ? 1 : -1));

// Each function shows the user's choice at once, and then the state that the service reports.

export async function toggleLike({ id, isLiked, likeCount }: ListedPost) {
  const wished = { isLiked: !isLiked, likeCount: stepped(likeCount, !isLiked) };
  const send = () => changeAsUser(pathOf(id, 'like'), { method: 'POST' });
  const { liked = wished.isLiked } = await postEdits.updateOptimistically(id, wished, send);
  const isNow = liked === true;
  // This request toggles the like. If the answer to an earlier request was lost, this one undoes that
  // request, so the like and its count stay as they were shown before.
  postEdits.update(id, { isLiked: isNow, ...(isNow === isLiked && { likeCount }) });
}

export async function toggleHelpful({ id, isHelpful, helpfulCount }: ListedPost) {
  const wished = { isHelpful: !isHelpful, helpfulCount: stepped(helpfulCount, !isHelpful) };
  const send = request(id, 'helpful', { helpful: wished.isHelpful });
  const reply = asObject(await postEdits.updateOptimistically(id, wished, send));
  const count = readOptionalNumber(reply.helpfulCount);
  postEdits.update(id, {
    isHelpful: reply.helpful === true,
    ...(count !== null && count >= 0 && { helpfulCount: Math.floor(count) }),
  });
}

/** Resolves to whether the post is bookmarked now. */
export async function toggleBookmark({ id, isBookmarked }: ListedPost): Promise<boolean> {
  const send = request(id, 'bookmark', { bookmarked: !isBookmarked });
  const reply = asObject(await postEdits.updateOptimistically(id, { isBookmarked: !isBookmarked }, send));
  const isNow = reply.bookmarked === true;
  postEdits.update(id, { isBookmarked: isNow });
  return isNow;
}

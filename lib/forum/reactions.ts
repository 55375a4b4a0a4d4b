import { jsonBody } from '@/lib/api/client';
import { asObject, readFigure } from '@/lib/api/read';
import { askAsUser, changeAsUser } from '@/lib/session/asUser';
import { createEdits } from '@/lib/ui/edits';
import type { ForumPost } from './posts';

/** A post as lists and pages hold it: edits find it by a text. */
export type ListedPost = Omit<ForumPost, 'id'> & { id: string };

export const listedPost = (post: ForumPost): ListedPost => ({ ...post, id: String(post.id) });

type Marks = Pick<ForumPost, 'isLiked' | 'likeCount' | 'isHelpful' | 'helpfulCount' | 'isBookmarked'>;

/** What the reader thinks of posts, in the feed and on their pages alike. */
export const postMarks = createEdits<Marks>();

const pathOf = (id: string, what: string) => `/forum/posts/${id}/${what}`;
const request = (id: string, what: string, body: object) => () => askAsUser(pathOf(id, what), jsonBody(body));

const stepped = (count: number, isUp: boolean) => Math.max(0, count + (isUp ? 1 : -1));

// Each shows at once what was wished for, and then what the service has made of it.

export async function toggleLike({ id, isLiked, likeCount }: ListedPost) {
  const wished = { isLiked: !isLiked, likeCount: stepped(likeCount, !isLiked) };
  const send = () => changeAsUser(pathOf(id, 'like'), { method: 'POST' });
  const { liked = wished.isLiked } = await postMarks.make(id, wished, send);
  const isNow = liked === true;
  // The service turns a like around: after a lost answer nothing has changed from what was shown, the count included.
  postMarks.settle(id, { isLiked: isNow, ...(isNow === isLiked && { likeCount }) });
}

export async function toggleHelpful({ id, isHelpful, helpfulCount }: ListedPost) {
  const wished = { isHelpful: !isHelpful, helpfulCount: stepped(helpfulCount, !isHelpful) };
  const send = request(id, 'helpful', { helpful: wished.isHelpful });
  const reply = asObject(await postMarks.make(id, wished, send));
  const count = readFigure(reply.helpfulCount);
  postMarks.settle(id, {
    isHelpful: reply.helpful === true,
    ...(count !== null && count >= 0 && { helpfulCount: Math.floor(count) }),
  });
}

/** Resolves to whether the post is a bookmark now. */
export async function toggleBookmark({ id, isBookmarked }: ListedPost): Promise<boolean> {
  const send = request(id, 'bookmark', { bookmarked: !isBookmarked });
  const reply = asObject(await postMarks.make(id, { isBookmarked: !isBookmarked }, send));
  const isNow = reply.bookmarked === true;
  postMarks.settle(id, { isBookmarked: isNow });
  return isNow;
}

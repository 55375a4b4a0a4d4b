import { asObject } from '@/lib/api/read';
import { fetchJsonAsVisitor } from '@/lib/session/asUser';
import { normaliseForumPost } from './posts';
import { type ListedPost, listedPost, postEdits } from './reactions';

const POST_ID = /^[1-9]\d*$/;

/** Loads one post with its replies. */
export async function loadForumPost(id: string, signal: AbortSignal): Promise<ListedPost> {
  if (!POST_ID.test(id)) throw new Error('Forum post not found');
  const receive = postEdits.startLoad();
  const post = normaliseForumPost(asObject(await fetchJsonAsVisitor(`/forum/posts/${id}`, { signal })).post);
  if (!post) throw new Error('Invalid forum post response');
  const listed = listedPost(post);
  receive([listed]);
  return listed;
}

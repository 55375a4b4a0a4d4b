import { expect, test } from 'vitest';
import {
  addComment,
  commentRows,
  normaliseComments,
  readComment,
  removeComment,
  toggleLikeInList,
} from './comments';

const entry = (id: unknown, replies: unknown[] = []) => ({ id, body: `No. ${id}`, user: { id: 3 }, replies });
const ids = (comments: Parameters<typeof commentRows>[0]) =>
  commentRows(comments).map(({ comment }) => comment.id);

test('what is no comment is left out, with its replies', () => {
  expect(
    ids(normaliseComments([entry(0, [entry(5)]), { id: 1 }, entry('12', [entry(2.5), entry(13)])])),
  ).toEqual([12, 13]);
  expect(normaliseComments({ comments: [] })).toEqual([]);
  expect(readComment({ id: 1, body: '', user: null })?.user).toEqual({ id: '', name: 'Walker', image: null });
});

test('comments and replies together are 2000 at most', () => {
  const many = Array.from({ length: 1500 }, (_, at) => entry(10_000 + at, at < 600 ? [entry(at + 1)] : []));
  expect(ids(normaliseComments(many))).toHaveLength(2000);
});

test('a thread takes what is posted, liked and removed, wherever it stands', () => {
  const start = normaliseComments([entry(1, [entry(2)]), entry(3)]);
  const answered = addComment(start, readComment(entry(4))!, 1);
  expect(ids(answered)).toEqual([1, 2, 4, 3]);
  // A comment that is sent again after a lost answer appears only once.
  expect(ids(addComment(answered, readComment(entry(4))!, 1))).toEqual([1, 2, 4, 3]);
  // The comment that this one replies to has been deleted meanwhile.
  expect(ids(addComment(start, readComment(entry(4))!, 9))).toEqual([1, 2, 3]);
  expect(ids(removeComment(answered, 1))).toEqual([3]);
  expect(ids(removeComment(answered, 2))).toEqual([1, 4, 3]);
  const liked = toggleLikeInList(start, 2);
  expect(liked[0]!.replies[0]).toMatchObject({ isLiked: true, likeCount: 1 });
  expect(toggleLikeInList(liked, 2)).toEqual(start);
});

import { expect, test } from 'vitest';
import { safeColour, toHexColour } from './colour';
import { parseFellsWithClassification } from './linkedHills';
import { type ForumReply, normaliseForumPost, normaliseForumPosts } from './posts';
import { threadRows } from './thread';
import { legacyCategoryOf } from './topics';

const post = (more: object = {}) => normaliseForumPost({ id: 12, title: '', body: 'Text', ...more });

test('a post needs a valid id, and texts for its title and body', () => {
  expect(post({ id: '12' })?.id).toBe(12);
  for (const id of [0, -3, 1.5, 'abc', 2 ** 53, null]) expect(post({ id })).toBeNull();
  expect(normaliseForumPost({ id: 1, title: 5, body: '' })).toBeNull();
  const page = Array.from({ length: 150 }, (_, index) => ({
    id: index === 2 ? 0 : index + 1,
    title: '',
    body: '',
  }));
  expect(normaliseForumPosts(page)).toHaveLength(99);
});

test('a post keeps what is sound and replaces the rest', () => {
  const read = post({
    user: { id: 7, name: '  ', profile: {} },
    category: { name: 'Safety', color: ' #ABC ' },
    sharedRoute: { id: 3, name: ' ', distance: 12.7, ascent: 'abc' },
    attachments: [{ type: 'image' }, { url: '/a.pdf', type: 'pdf' }],
    tags: [{ tag: 'Dogs' }, { tag: { name: ' Dogs ' } }, { tag: { name: ' ' } }],
    helpfulCount: -4,
    isLiked: 1,
  });
  expect(read).toMatchObject({
    user: { id: '7', name: 'Walker', profile: { name: 'Walker', image: null } },
    category: { color: '#ABC' },
    sharedRoute: { name: 'Scarrowden route', distance: 12, ascent: 0 },
    attachments: [{ url: '/a.pdf', type: '' }],
    tags: [{ tag: { name: 'Dogs' } }],
    helpfulCount: 0,
    isLiked: false,
  });
  expect(post({ user: ['x'], sharedRoute: { id: 0 } })).toMatchObject({ user: null, sharedRoute: null });
});

test('the reply tree is bounded in depth and in all, and loses nothing of a long exchange', () => {
  let id = 0;
  const reply = (children: object[] = []) => ({ id: ++id, body: '', children });
  const nested = (levels: number): object[] => (levels ? [reply(nested(levels - 1))] : []);
  const depthOf = (replies: ForumReply[]): number =>
    replies.length ? 1 + Math.max(...replies.map(({ children }) => depthOf(children))) : 0;
  const exchange = post({ replies: [...nested(20), reply()] })!.replies;
  expect(depthOf(exchange)).toBe(6);
  // The ids count down, because the innermost reply is created first.
  const inOrder = threadRows(exchange).map((row) => row.reply.id);
  expect(inOrder).toEqual([...Array.from({ length: 20 }, (_, at) => 20 - at), 21]);

  const many = (count: number) => Array.from({ length: count }, () => reply());
  expect(post({ replies: many(6000) })!.replies).toHaveLength(2000);
  const family = [reply([reply(many(1999)), reply(many(1999)), reply(many(998))]), reply()];
  expect(post({ replies: family })!.replies).toHaveLength(1);
  expect(post({ replies: [...Array(2000).fill({ body: '' }), ...many(500)] })!.replies).toEqual([]);
});

test('linked hills are joined from their three texts', () => {
  const { fellName, fellSlug, fellClassification } = post({
    fellName: '["Catbells"," ","Skiddaw","High Spy"]',
    fellSlug: '["catbells"]',
    fellClassification: 'Wainwright',
  })!;
  expect(parseFellsWithClassification(fellName, fellSlug, fellClassification, '#94a3b8')).toEqual([
    { name: 'Catbells', slug: 'catbells', color: '#94a3b8' },
    { name: 'Skiddaw', slug: '', color: '#94a3b8' },
    { name: 'High Spy', slug: '', color: '#94a3b8' },
  ]);
  expect(post({ fellName: 'Catbells' })!.fellName).toBe('["Catbells"]');
  for (const fellName of ['[]', '[" "]', '42', 'null', ' ']) expect(post({ fellName })!.fellName).toBeNull();
});

test.each([
  ['#ABC', '#ABC', '#AABBCC'],
  ['#abcde', '#abcde', '#aabbcc'],
  ['#12345678', '#12345678', '#123456'],
  ['#abcd', '#5d7a52', '#5d7a52'],
  ['red', '#5d7a52', '#5d7a52'],
])('the colour %s is kept as %s and drawn as %s', (sent, kept, drawn) => {
  expect(safeColour(sent)).toBe(kept);
  expect(toHexColour(safeColour(sent))).toBe(drawn);
});

test('a new post gets the category of its first topic that has one', () => {
  expect(legacyCategoryOf(['hiking', 'weather-conditions', 'general-chat'])).toBe('weather');
  expect(legacyCategoryOf(['dogs', 'safety'])).toBe('');
});

import type { Context } from 'hono';
import type { Database } from '../core/database';
import { type Env, Refusal, type User, VISITOR } from '../core/http';
import { attachmentsOf, authorOf, HAS_LEFT, replyTree } from './replies';
import { CATEGORIES, TOPICS } from './topics';

export type Viewer = Pick<User, 'id' | 'role'>;

/** The user who sends the request, or a visitor when nobody is signed in. */
export const viewerOf = (context: Context<Env>): Viewer => ({
  id: context.get('viewerId'),
  role: context.get('user')?.role ?? 'user',
});

export interface SeenPost {
  id: number;
  user_id: number | null;
  title: string;
  body: string;
  category: string;
  topics: string;
  fell_name: string | null;
  fell_slug: string | null;
  fell_classification: string | null;
  national_park: string | null;
  activity_id: number | null;
  is_pinned: 0 | 1;
  is_locked: 0 | 1;
  views: number;
  created_at: string;
  author_name: string | null;
  author_image: string | null;
  likes: number;
  helpful: number;
  replies: number;
  /** The viewer's own marks on the post, as a JSON list. */
  mine: string;
}

const IS_SEEN = 'EXISTS (SELECT 1 FROM people_seen WHERE id = user_id AND viewer_id = ?1)';

const marks = (kind: string) =>
  `(SELECT count(*) FROM forum_marks WHERE post_id = forum_posts.id AND kind = '${kind}' AND ${IS_SEEN})`;

/**
 * SQL for posts as the viewer (?1) sees them. When a block separates two people, neither sees the other's
 * posts, and neither's marks and replies count for the other.
 */
export const POSTS_SEEN = `SELECT forum_posts.*, author.name AS author_name, author.image AS author_image,
    ${marks('like')} AS likes, ${marks('helpful')} AS helpful,
    (SELECT count(*) FROM forum_replies
     WHERE post_id = forum_posts.id AND deleted_at IS NULL AND (${HAS_LEFT} OR ${IS_SEEN})) AS replies,
    (SELECT json_group_array(kind) FROM forum_marks WHERE post_id = forum_posts.id AND user_id = ?1) AS mine
  FROM forum_posts LEFT JOIN people_seen AS author ON author.id = forum_posts.user_id AND viewer_id = ?1
  WHERE (${HAS_LEFT} OR author.id IS NOT NULL)`;

export function postSeenBy(database: Database, id: number, viewer: Viewer): SeenPost {
  const post = database.first<SeenPost>(`${POSTS_SEEN} AND forum_posts.id = ?`, viewer.id, id);
  if (!post) throw new Refusal(404, 'This post could not be found.');
  return post;
}

export const mayManage = (post: { user_id: number | null }, viewer: Viewer) =>
  viewer.id !== VISITOR && (post.user_id === viewer.id || viewer.role === 'admin');

export function postReply(database: Database, post: SeenPost, viewer: Viewer) {
  const mine: string[] = JSON.parse(post.mine);
  const topics: string[] = JSON.parse(post.topics);
  return {
    id: post.id,
    title: post.title,
    body: post.body,
    createdAt: post.created_at,
    user: authorOf(post.user_id, post.author_name, post.author_image),
    category: CATEGORIES.get(post.category) ?? null,
    sharedRoute:
      post.activity_id &&
      database.first(
        `SELECT id, name, distance_m AS distance, ascent_m AS ascent FROM activities_seen
         WHERE id = ? AND viewer_id = ?`,
        post.activity_id,
        viewer.id,
      ),
    attachments: attachmentsOf(database, 'post_id', post.id),
    tags: topics.map((slug) => ({ tag: { name: TOPICS.get(slug) } })),
    fellName: post.fell_name,
    fellSlug: post.fell_slug,
    fellClassification: post.fell_classification,
    nationalPark: post.national_park,
    likeCount: post.likes,
    helpfulCount: post.helpful,
    replyCount: post.replies,
    viewCount: post.views,
    isLiked: mine.includes('like'),
    isHelpful: mine.includes('helpful'),
    isBookmarked: mine.includes('bookmark'),
    isPinned: post.is_pinned === 1,
    isLocked: post.is_locked === 1,
    canManage: mayManage(post, viewer),
  };
}

export const pageReply = (database: Database, post: SeenPost, viewer: Viewer) => ({
  ...postReply(database, post, viewer),
  replies: replyTree(database, post.id, viewer),
});

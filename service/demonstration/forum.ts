import type { Database } from '../core/database';
import { storeUpload } from '../core/uploads';
import { type KnownHill, knownHills } from '../country/hills';
import { findList } from '../hills/lists';
import type { Walker } from './content';
import { type DemonstrationPost, type DemonstrationReply, FORUM } from './forumContent';
import { walkerIds } from './people';

const HOUR_MS = 3_600_000;

export const timeAgo = (hours: number) => new Date(Date.now() - hours * HOUR_MS).toISOString();

const hillsOf = (names: string[]): KnownHill[] =>
  names.flatMap((name) => knownHills().find((hill) => hill.name === name) ?? []);

/** A made-up GPX file with a route over some hills. */
export function routeFile({ name, over }: { name: string; over: string[] }) {
  const points = hillsOf(over).flatMap(({ position: [lng, lat], metres }) => [
    `<trkpt lat="${lat - 0.03}" lon="${lng + 0.01}"><ele>${Math.round(metres / 4)}</ele></trkpt>`,
    `<trkpt lat="${lat}" lon="${lng}"><ele>${metres}</ele></trkpt>`,
    `<trkpt lat="${lat - 0.02}" lon="${lng - 0.02}"><ele>${Math.round(metres / 3)}</ele></trkpt>`,
  ]);
  const text = `<?xml version="1.0"?><gpx version="1.1"><trk><name>${name}</name><trkseg>${points.join('')}</trkseg></trk></gpx>`;
  return { name, type: 'application/gpx+xml', kind: 'gpx' as const, content: Buffer.from(text) };
}

function addPost(database: Database, ids: Record<Walker, number>, post: DemonstrationPost) {
  const hills = hillsOf(post.hills ?? []);
  const json = (list: unknown[]) => (list.length > 0 ? JSON.stringify(list) : null);
  const postId = database.insert('forum_posts', {
    user_id: ids[post.by],
    title: post.title,
    body: post.text,
    category: post.category ?? '',
    topics: JSON.stringify(post.topics),
    fell_name: json(hills.map(({ name }) => name)),
    fell_slug: json(hills.map(({ slug }) => slug)),
    fell_classification: json(
      hills.map(({ lists: [list] }) => ({ name: list?.label, color: list && findList(list.token)?.colour })),
    ),
    national_park: post.park ?? null,
    is_pinned: post.isPinned ?? false,
    is_locked: post.isLocked ?? false,
    views: post.views,
    created_at: timeAgo(post.hoursAgo),
  });
  const attach = (column: 'post_id' | 'reply_id', id: number, photos: string[] = []) => {
    for (const photo of photos) {
      const url = `/practice/pictures/${photo}.jpg`;
      database.insert('forum_attachments', { [column]: id, url, type: 'image', name: '' });
    }
  };
  attach('post_id', postId, post.photos);
  if (post.route) {
    const url = storeUpload(database, ids[post.by], routeFile(post.route));
    database.insert('forum_attachments', { post_id: postId, url, type: 'gpx', name: post.route.name });
  }
  for (const [kind, walkers = []] of [
    ['like', post.likedBy],
    ['helpful', post.helpfulFor],
    ['bookmark', post.bookmarkedBy],
  ] as const) {
    for (const walker of walkers)
      database.insert('forum_marks', { post_id: postId, user_id: ids[walker], kind });
  }
  const addReplies = (replies: DemonstrationReply[] = [], parentId: number | null = null) => {
    for (const { by, hoursAgo, text, photos, replies: answers } of replies) {
      const id = database.insert('forum_replies', {
        post_id: postId,
        parent_id: parentId,
        user_id: ids[by],
        body: text,
        created_at: timeAgo(hoursAgo),
      });
      attach('reply_id', id, photos);
      addReplies(answers, id);
    }
  };
  addReplies(post.replies);
}

export function addForum(database: Database) {
  const ids = walkerIds(database);
  for (const post of FORUM) addPost(database, ids, post);
  notifyOfReplies(database, ids.rowan);
}

/** Notifies Rowan of the replies to their posts. */
function notifyOfReplies(database: Database, rowan: number) {
  const answers = database.all<{ id: number; post_id: number; user_id: number; created_at: string }>(
    `SELECT forum_replies.* FROM forum_replies JOIN forum_posts ON forum_posts.id = post_id
       WHERE forum_posts.user_id = ? AND parent_id IS NULL ORDER BY forum_replies.id`,
    rowan,
  );
  for (const { id, post_id, user_id, created_at } of answers) {
    database.insert('notifications', {
      user_id: rowan,
      actor_id: user_id,
      type: 'forum_reply',
      message: 'replied in the Mountain Forum',
      forum_post_id: post_id,
      forum_reply_id: id,
      created_at,
      is_read: true,
    });
  }
}

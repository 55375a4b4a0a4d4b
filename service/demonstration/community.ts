import type { Database } from '../core/database';
import { notify } from '../notifications/notify';
import { walkerIds } from './people';
import { addPeople, addPhotosToBasicWalks, addWalks, type Ids } from './peopleAndWalks';

export function addCommunity(database: Database) {
  const walkers = walkerIds(database);
  const { rowan, moira, tom, sian, declan } = walkers;
  const accepted: [follower: number, followed: number][] = [
    [rowan, moira],
    [rowan, tom],
    [rowan, sian],
    [moira, rowan],
    [tom, rowan],
    [tom, declan],
    [sian, rowan],
    [sian, declan],
  ];
  for (const [follower_id, followed_id] of accepted) {
    database.insert('follows', { follower_id, followed_id, status: 'accepted' });
  }
  const people = addPeople(database, walkers);
  addPhotosToBasicWalks(database);
  addWalks(database, people);
  addFollows(database, people);
  addNews(database, people);
}

/** Further follows, and an open request to follow Rowan from a time when Rowan's profile was private. */
function addFollows(database: Database, people: Ids) {
  const follow = (follower: string, followed: string, status = 'accepted') =>
    database.insert('follows', { follower_id: people[follower]!, followed_id: people[followed]!, status });
  for (const walker of ['freya', 'callum', 'eilidh', 'marcus', 'priya', 'aoife', 'jonah', 'gethin']) {
    follow('rowan', walker);
  }
  for (const walker of ['freya', 'callum', 'marcus', 'bronwen', 'eilidh']) follow(walker, 'rowan');
  for (const [follower, followed] of [
    ['freya', 'tom'],
    ['freya', 'marcus'],
    ['callum', 'eilidh'],
    ['eilidh', 'callum'],
    ['moira', 'eilidh'],
    ['priya', 'marcus'],
    ['marcus', 'priya'],
    ['sian', 'bronwen'],
    ['bronwen', 'sian'],
    ['declan', 'aoife'],
    ['gethin', 'bronwen'],
  ] as const) {
    follow(follower, followed);
  }
  const followId = follow('harriet', 'rowan', 'pending');
  notify(database, { to: people.rowan!, from: people.harriet!, type: 'follow_request', followId });
}

/** Likes and comments on the demonstration account's walks, and an invitation to somebody else's walk. */
function addNews(database: Database, people: Ids) {
  const rowan = people.rowan!;
  const recent = new Date(Date.now() - 3 * 24 * 60 * 60_000).toISOString();
  database.run(
    `INSERT INTO notifications (user_id, actor_id, type, activity_id, comment_id, message, created_at, is_read)
     WITH without_news AS (SELECT id FROM activities WHERE user_id = ?1
       AND id NOT IN (SELECT activity_id FROM notifications WHERE activity_id IS NOT NULL))
     SELECT ?1, user_id, 'activity_like', activity_id, NULL, '', created_at, created_at < ?2
     FROM activity_likes WHERE activity_id IN without_news
     UNION ALL
     SELECT ?1, user_id, 'activity_comment', activity_id, id, body, created_at, created_at < ?2
     FROM activity_comments WHERE activity_id IN without_news AND user_id <> ?1`,
    rowan,
    recent,
  );
  const shared = database.first<{ id: number }>(
    'SELECT id FROM activities WHERE user_id = ? ORDER BY start_time DESC',
    people.freya!,
  )!;
  const participantId = database.insert('activity_participants', { activity_id: shared.id, user_id: rowan });
  notify(database, {
    to: rowan,
    from: people.freya!,
    type: 'participant_request',
    activityId: shared.id,
    participantId,
  });
}

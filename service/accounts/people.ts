import type { Database, Value } from '../core/database';

interface PersonRow {
  id: number;
  name: string;
  image: string | null;
  role: 'admin' | 'user';
  location: string | null;
  bio: string | null;
  followers: number;
  activities: number | null;
  shared_follows: number;
  follow_status: 'pending' | 'accepted' | null;
}

/** In lists of people, a user's details only show if the user has agreed to that. */
const shownIf = (setting: string, column: string) =>
  `CASE WHEN id = viewer_id OR settings ->> '${setting}' THEN ${column} END`;

const PEOPLE = `SELECT id, name, image, role,
    ${shownIf('findPeopleShowLocation', 'location')} AS location,
    ${shownIf('findPeopleShowBio', 'bio')} AS bio,
    (SELECT count(*) FROM follows_seen AS theirs
     WHERE theirs.viewer_id = ?1 AND followed_id = people_seen.id) AS followers,
    ${shownIf(
      'findPeopleShowStats',
      `(SELECT count(*) FROM activities_seen AS walked
        WHERE walked.viewer_id = ?1 AND user_id = people_seen.id AND completed)`,
    )} AS activities,
    (SELECT count(*) FROM follows AS mine JOIN follows AS theirs ON theirs.follower_id = mine.followed_id
     WHERE mine.follower_id = viewer_id AND theirs.followed_id = people_seen.id
       AND mine.status = 'accepted' AND theirs.status = 'accepted') AS shared_follows,
    (SELECT status FROM follows WHERE follower_id = viewer_id AND followed_id = people_seen.id) AS follow_status
  FROM people_seen WHERE viewer_id = ?1`;

const reply = (row: PersonRow) => ({
  // The app expects ids as strings in lists of people.
  id: String(row.id),
  name: row.name,
  image: row.image,
  location: row.location,
  bio: row.bio,
  isAdmin: row.role === 'admin',
  followerCount: row.followers,
  routeCount: row.activities ?? 0,
  isSecondDegree: row.shared_follows > 0,
  followStatus: row.follow_status,
});

export type Person = ReturnType<typeof reply>;

/** People as this viewer may see them. `rest` continues the WHERE clause: "AND id IN (…) ORDER BY name". */
export const peopleSeenBy = (
  database: Database,
  viewerId: number,
  rest: string,
  ...values: Value[]
): Person[] => database.all<PersonRow>(`${PEOPLE} ${rest}`, viewerId, ...values).map(reply);

/** One person as this viewer may see them, or undefined when the viewer may not see them. */
export const personOf = (database: Database, id: number, viewerId: number): Person | undefined =>
  peopleSeenBy(database, viewerId, 'AND id = ?', id)[0];

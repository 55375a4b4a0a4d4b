import { changeSettings } from '../accounts/settings';
import { addPhoto } from '../activities/photos';
import type { Database } from '../core/database';
import { fieldsOf, readLines, seededRandom, seedOf } from '../country/data';
import { type KnownHill, knownHills } from '../country/hills';
import { portraitOf } from '../pictures';
import { routeAroundHill, routeOverHills } from './madeUpRoutes';
import { addWalk } from './walks';

/** User ids by short name. */
export type Ids = Record<string, number>;

const HOUR_MS = 60 * 60_000;
/** The start hour of a walk by the light in its first photo, so that the two match. */
const STARTS: [light: string, hour: number][] = [
  ['dawn', 4.5],
  ['evening', 16.5],
  ['dusk', 15],
];

const FINDABLE = { findPeopleShowLocation: true, findPeopleShowBio: true, findPeopleShowStats: true };

interface WalkRow {
  start_time: string;
  duration_secs: number;
}

/** Adds the people of people.txt. Returns everybody's ids, including those of the known people. */
export function addPeople(database: Database, known: Ids): Ids {
  const people = { ...known };
  for (const [key, id] of Object.entries(known)) {
    database.update('users', id, { image: portraitOf(`${key}.clear`) });
    changeSettings(database, id, FINDABLE);
  }
  for (const line of readLines('people.txt')) {
    const [key = '', name = '', location = '', bio = '', keepsBack] = fieldsOf(line);
    const email = `${key}@scarrowden.example`;
    // Nobody signs in with these accounts, so they need no password.
    const id = database.insert('users', {
      name,
      email,
      location,
      bio,
      image: portraitOf(`${key}.clear`),
      email_verified: true,
    });
    people[key] = id;
    changeSettings(database, id, {
      ...FINDABLE,
      isPrivate: keepsBack === 'private',
      showStats: keepsBack !== 'stats',
      showJournals: keepsBack !== 'memories',
    });
  }
  return people;
}

/** Adds photos to the walks of `addBasics`, and spells Catbells like the hill catalogue. */
export function addPhotosToBasicWalks(database: Database) {
  database.script(`UPDATE activity_fells SET name = 'Catbells' WHERE name = 'Cat Bells';
    UPDATE activities SET name = 'Catbells hike' WHERE name = 'Cat Bells hike'`);
  const walks = database.all<{ id: number; hill: string; start_time: string }>(
    'SELECT activities.id, activity_fells.name AS hill, start_time FROM activities JOIN activity_fells ON activity_id = activities.id WHERE position = 0',
  );
  for (const { id, hill, start_time } of walks) {
    const slug = knownHills().find(({ name }) => name === hill)!.slug;
    addPainting(database, id, `${slug}.${id}`, start_time);
  }
}

const addPainting = (database: Database, activityId: number, painting: string, created_at: string) =>
  addPhoto(database, activityId, {
    media_type: 'image/jpeg',
    content: new Uint8Array(),
    painting,
    created_at,
  });

/** Adds the walks of a data file with their photos, comments and likes. */
export function addWalks(database: Database, people: Ids, table = 'walks.txt') {
  const hills = new Map(knownHills().map((hill) => [hill.name, hill]));
  let current: { id: number; endMs: number; comments: number } | undefined;
  for (const line of readLines(table)) {
    if (line.startsWith(' ')) {
      const [, who = '', body = ''] = /^\s+(\w+) \| (.*)$/.exec(line)!;
      current!.comments += 1;
      database.insert('activity_comments', {
        activity_id: current!.id,
        user_id: people[who]!,
        body,
        created_at: until(current!.endMs + current!.comments * 0.7 * HOUR_MS),
      });
      continue;
    }
    const [who = '', daysAgo = '', type = '', over = '', photos = '', description = ''] = fieldsOf(line);
    const isRound = over.startsWith('near ');
    const reached = over
      .replace('near ', '')
      .split(', ')
      .map((name): KnownHill => hills.get(name)!);
    const way = isRound ? routeAroundHill(reached[0]!, line) : routeOverHills(reached, line);
    const fells = isRound ? [] : reached.map(({ name }) => name);
    const text = description.replaceAll('\\n', '\n');
    const random = seededRandom(seedOf(line));
    const atHour = (STARTS.find(([light]) => photos.startsWith(light))?.[1] ?? 8) + random();
    const walk = { daysAgo: Number(daysAgo), atHour, type, fells, description: text, way };
    const id = addWalk(database, walk, people[who]!);
    const { start_time, duration_secs } = database.first<WalkRow>(
      'SELECT start_time, duration_secs FROM activities WHERE id = ?',
      id,
    )!;
    const endMs = Date.parse(start_time) + duration_secs * 1000;
    current = { id, endMs, comments: 0 };

    for (const [at, light] of photos.split(' ').filter(Boolean).entries()) {
      addPainting(database, id, `${reached[at % reached.length]!.slug}.${light}.${id}`, start_time);
    }
    for (const [liker, user_id] of Object.entries(people)) {
      if (liker === who || liker === 'unverified' || random() < 0.3) continue;
      const created_at = until(endMs + random() * 20 * HOUR_MS);
      database.insert('activity_likes', { activity_id: id, user_id, created_at });
    }
  }
}

/** The time as a text, but never later than now. */
const until = (ms: number) => new Date(Math.min(ms, Date.now())).toISOString();

import { personOf } from '../accounts/people';
import { ACTIVITY_WORDS, suggestName } from '../activities/names';
import { invite } from '../activities/participants';
import { addActivity, addActivityOnce } from '../activities/store';
import type { Columns, Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { type Fields, isFields, readBody } from '../core/input';
import { places } from '../country/ground';
import { knownHills } from '../country/hills';
import { plainText } from '../country/plainText';

const MAX_TAGS = 500;
const MAX_INVITED = 100;
const MAX_TEXT = 100_000;
const MAX_PLACES = 8;
/** The earliest time zone is 14 hours ahead of UTC. */
const FIRST_CLOCKS_MS = 14 * 60 * 60_000;

/** Reads a date and returns 10:00 UTC, which is on this date from Hawaii to New Zealand. */
export function readDay(value: unknown): number {
  const day = typeof value === 'string' ? value : '';
  const time = Date.parse(`${day}T10:00Z`);
  // The 31st of February would be taken for the 3rd of March.
  if (Number.isNaN(time) || new Date(time).toISOString().slice(0, 10) !== day)
    throw new Refusal(400, 'This date does not exist. Enter the year, month and day, such as 2026-05-31.');
  // For a user abroad, the next day may have begun already.
  const newest = new Date(Date.now() + FIRST_CLOCKS_MS).toISOString().slice(0, 10);
  if (day > newest) throw new Refusal(400, 'This date is in the future. Choose today or an earlier day.');
  return time;
}

/** Reads a list. Forms send lists as JSON. */
function readList(value: unknown, most: number): unknown[] {
  let list = value;
  try {
    if (typeof value === 'string') list = JSON.parse(value);
  } catch {
    list = null;
  }
  return Array.isArray(list) ? list.slice(0, most) : [];
}

interface TaggedFell {
  name: string;
  isSummited: boolean;
}

const readFell = (value: unknown): TaggedFell[] =>
  isFields(value) && typeof value.name === 'string' && value.name
    ? [{ name: value.name.slice(0, 200), isSummited: value.summited === true }]
    : [];

const cut = (value: unknown, most: number) => (typeof value === 'string' ? value.trim().slice(0, most) : '');

/** The details that the user enters for a journal entry or an uploaded file. */
export function readDetails(fields: Fields) {
  const { activityType, isPrivate, locationName, locationLat, locationLng } = fields;
  const type = typeof activityType === 'string' && ACTIVITY_WORDS.has(activityType) ? activityType : 'hiking';
  const description = cut(fields.description ?? fields.body, MAX_TEXT);
  const name = cut(fields.name ?? fields.title, 500);
  const [lat, lng] = [Number(locationLat), Number(locationLng)];
  const hasPlace = typeof locationName === 'string' && Number.isFinite(lat) && Number.isFinite(lng);
  const isHidden = isPrivate !== false && isPrivate !== 'false';
  const columns: Columns = {
    location_name: hasPlace ? locationName.slice(0, 500) : null,
    location_lat: hasPlace ? lat : null,
    location_lng: hasPlace ? lng : null,
  };
  return {
    activity: { ...(name && { name }), description, activityType: type, isPrivate: isHidden },
    columns,
    /** Columns to update if an earlier try has already added the activity. */
    changes: { ...(name && { name }), description, activity_type: type, is_private: isHidden, ...columns },
    taggedFells: readList(fields.taggedFells, MAX_TAGS).flatMap(readFell),
    participantIds: readList(fields.participantIds, MAX_INVITED).map(Number),
  };
}

/** Adds the hills that the user has named to those on the track. Returns how many of them are new summits. */
export function tagHills(database: Database, activityId: number, tagged: readonly TaggedFell[]): number {
  const known = database.all<{ name: string }>(
    'SELECT name FROM activity_fells WHERE activity_id = ?',
    activityId,
  );
  const names = new Set(known.map(({ name }) => name));
  const fresh = tagged.filter(({ name }) => !names.has(name) && names.add(name));
  for (const [at, { name, isSummited }] of fresh.entries()) {
    const position = known.length + at;
    database.insert('activity_fells', { activity_id: activityId, position, name, is_tagged: !isSummited });
  }
  return fresh.filter(({ isSummited }) => isSummited).length;
}

/** Invites the users who took part. Skips those who are invited already or can't be found. */
export function inviteAll(
  database: Database,
  activityId: number,
  ownerId: number,
  userIds: readonly number[],
) {
  const asked = database
    .all<{ user_id: number }>('SELECT user_id FROM activity_participants WHERE activity_id = ?', activityId)
    .map(({ user_id }) => user_id);
  const isThere = new Set([ownerId, ...asked]);
  for (const userId of new Set(userIds)) {
    if (!isThere.has(userId) && personOf(database, userId, ownerId))
      invite(database, activityId, ownerId, userId);
  }
}

/**
 * Updates an activity that an earlier try has already added. The user never got an answer, and may have
 * changed the form since. `walked` are the hills on the track.
 */
export function changeDetails(
  database: Database,
  activityId: number,
  ownerId: number,
  { changes, taggedFells, participantIds }: ReturnType<typeof readDetails>,
  walked: string[] = [],
) {
  database.update('activities', activityId, changes);
  database.run('DELETE FROM activity_fells WHERE activity_id = ?', activityId);
  tagHills(database, activityId, [...walked.map((name) => ({ name, isSummited: true })), ...taggedFells]);
  database.run(
    'DELETE FROM activity_participants WHERE activity_id = ? AND user_id NOT IN (SELECT value FROM json_each(?))',
    activityId,
    JSON.stringify(participantIds),
  );
  inviteAll(database, activityId, ownerId, participantIds);
}

/** Journal entries for days without a recording, and a search for the place of an entry. */
export function registerJournal(app: App, { database, requireUser }: Core) {
  app.post('/api/mobile/journal', requireUser, async (context) => {
    const userId = context.get('user').id;
    const body = await readBody(context);
    const day = readDay(body.date);
    const details = readDetails(body);
    const { activity, columns, taggedFells, participantIds } = details;
    if (!activity.description) throw new Refusal(400, 'Write something for your journal entry.');
    const summits = taggedFells.filter(({ isSummited }) => isSummited).map(({ name }) => name);
    const name = activity.name ?? suggestName(activity.activityType, day, summits);
    const id = addActivityOnce(database, context, {
      add() {
        const added = addActivity(
          database,
          {
            ...activity,
            name,
            userId,
            durationSecs: 0,
            distanceM: 0,
            ascentM: 0,
            descentM: 0,
            fells: [],
            track: [],
          },
          { source_id: 'journal', recorded_live: false, start_time: new Date(day).toISOString(), ...columns },
        );
        tagHills(database, added, taggedFells);
        inviteAll(database, added, userId, participantIds);
        return added;
      },
      change(earlier) {
        changeDetails(database, earlier, userId, details);
        database.update('activities', earlier, { name, start_time: new Date(day).toISOString() });
      },
    });
    return context.json({ success: true, route: { id }, summitedCount: summits.length }, 201);
  });

  app.get('/api/journal/location-search', (context) => {
    const wanted = plainText(context.req.query('q') ?? '').trim();
    if (wanted.length < 2) return context.json([]);
    const found = [
      ...places().map(({ name, kind, position }) => ({ name, displayName: `${name}, ${kind}`, position })),
      ...knownHills().map(({ name, area, regionName, position }) => ({
        name,
        displayName: `${name}, ${area}, ${regionName}`,
        position,
      })),
    ].filter(({ name }) => plainText(name).includes(wanted));
    return context.json(
      found.slice(0, MAX_PLACES).map(({ position: [lng, lat], ...place }) => ({ ...place, lat, lng })),
    );
  });
}

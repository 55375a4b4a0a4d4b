import type { Columns, Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { type Fields, isFields, readBody, text } from '../core/input';
import { ACTIVITY_WORDS } from './names';
import { markActivityChanged, ownActivity } from './store';

const readFlag = (value: unknown) => {
  if (typeof value !== 'boolean') throw new Refusal(400, 'The change could not be read.');
  return value;
};

/** For each member that can be changed: reads its value and returns the columns to update. */
const READERS: Record<string, (value: unknown) => Columns> = {
  name: (value) => ({ name: text(value, 500, 'Give this activity a name.').trim() }),
  description(value) {
    if (typeof value !== 'string' || value.length > 100_000) {
      throw new Refusal(400, 'The description is too long.');
    }
    return { description: value };
  },
  isPrivate: (value) => ({ is_private: readFlag(value) }),
  activityType(value) {
    if (typeof value !== 'string' || !ACTIVITY_WORDS.has(value)) {
      throw new Refusal(400, 'Choose an activity type.');
    }
    return { activity_type: value };
  },
  startTime(value) {
    const time = new Date(typeof value === 'string' ? value : Number.NaN);
    if (Number.isNaN(time.getTime())) throw new Refusal(400, 'Choose a date and time.');
    return { start_time: time.toISOString() };
  },
  visibilitySettings(value) {
    if (!isFields(value)) throw new Refusal(400, 'The change could not be read.');
    const flags = Object.entries(value).filter(([, shows]) => typeof shows === 'boolean');
    return { visibility_settings: JSON.stringify(Object.fromEntries(flags.slice(0, 64))) };
  },
};

/** Ignores the ids of photos that belong to other activities. */
function arrangePhotos(database: Database, activityId: number, { photoOrder, photoCaptions }: Fields) {
  const set = (column: 'position' | 'caption', id: unknown, value: string | number | null) =>
    database.run(
      `UPDATE photos SET ${column} = ? WHERE id = ? AND activity_id = ?`,
      value,
      Number(id),
      activityId,
    );
  if (Array.isArray(photoOrder))
    for (const [position, id] of photoOrder.entries()) set('position', id, position);
  if (!Array.isArray(photoCaptions)) return;
  for (const entry of photoCaptions.filter(isFields)) {
    set('caption', entry.id, typeof entry.caption === 'string' ? entry.caption.slice(0, 5000) || null : null);
  }
}

export function registerEdit(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}';

  app.patch(path, requireUser, async (context) => {
    const userId = context.get('user').id;
    const body = await readBody(context);
    const activity = ownActivity(database, Number(context.req.param('id')), userId);
    const { expectedUpdatedAt } = body;
    if (typeof expectedUpdatedAt === 'string' && expectedUpdatedAt !== activity.updated_at) {
      const message = 'This activity was changed elsewhere. Reload it before you save.';
      throw new Refusal(409, message, 'version_conflict');
    }
    const changes = Object.entries(READERS).flatMap(([member, read]) =>
      body[member] === undefined ? [] : Object.entries(read(body[member])),
    );
    const updatedAt = database.transaction(() => {
      database.update('activities', activity.id, Object.fromEntries(changes));
      arrangePhotos(database, activity.id, body);
      return markActivityChanged(database, activity.id);
    });
    return context.json({ id: activity.id, updatedAt });
  });

  app.delete(path, requireUser, (context) => {
    const { id } = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    database.update('activities', id, { deleted_at: new Date().toISOString() });
    return context.json({ ok: true });
  });
}

import { type App, type Core, Refusal } from '../core/http';
import { amount, type Fields, readBody, text } from '../core/input';
import { ACTIVITY_WORDS, suggestName } from './names';
import { addActivity } from './store';
import { readTrack } from './track';

const MAX_FELLS = 500;
/** Nobody counts them: they are known from the way. Climbers take none. */
const STEPS_PER_KM = new Map([
  ['hiking', 1500],
  ['running', 1200],
  ['trail_running', 1300],
  ['canicross', 1200],
  ['indoor_climbing', 0],
  ['outdoor_climbing', 0],
]);
const STEPS_PER_KM_ELSE = 1400;
const BAD_FIGURES = 'The figures of this activity are incomplete.';

function readType(value: unknown): string {
  if (typeof value !== 'string' || !ACTIVITY_WORDS.has(value))
    throw new Refusal(400, 'Choose an activity type.');
  return value;
}

function readFells(value: unknown): string[] {
  if (!Array.isArray(value) || value.length > MAX_FELLS)
    throw new Refusal(400, 'The hills could not be read.');
  return value.map((name) => text(name, 200, 'The hills could not be read.'));
}

function readActivity(body: Fields) {
  const track = readTrack(body.mapPoints);
  const fells = readFells(body.matchedFells);
  const activityType = readType(body.activityType);
  const { description = '', isPrivate } = body;
  if (typeof description !== 'string' || description.length > 100_000) {
    throw new Refusal(400, 'The description is too long.');
  }
  if (typeof isPrivate !== 'boolean') throw new Refusal(400, 'Choose who can see this activity.');
  return {
    track,
    fells,
    activityType,
    description,
    isPrivate,
    name:
      body.generateName === true
        ? suggestName(activityType, track[0]!.time, fells)
        : text(body.name, 500, 'Give this activity a name.').trim(),
    durationSecs: amount(body.durationSecs, BAD_FIGURES),
    distanceM: amount(body.distanceMetres, BAD_FIGURES),
    ascentM: amount(body.ascentMetres, BAD_FIGURES),
    descentM: amount(body.descentMetres, BAD_FIGURES),
  };
}

export function registerSave(app: App, { database, requireUser }: Core) {
  app.post('/api/mobile/activity/name', requireUser, async (context) => {
    const body = await readBody(context);
    const [start] = readTrack(body.mapPoints);
    return context.json({
      name: suggestName(readType(body.activityType), start!.time, readFells(body.matchedFells)),
    });
  });

  app.post('/api/mobile/activity/save', requireUser, async (context) => {
    const userId = context.get('user').id;
    const recordingKey = context.req.header('Idempotency-Key') || null;
    if (recordingKey && recordingKey.length > 200)
      throw new Refusal(400, 'The recording has no usable name.');
    const activity = readActivity(await readBody(context));
    const stepsPerKm = STEPS_PER_KM.get(activity.activityType) ?? STEPS_PER_KM_ELSE;
    const steps = Math.round((activity.distanceM / 1000) * stepsPerKm);

    const saved = recordingKey
      ? database.first<{ id: number; user_id: number }>(
          'SELECT id, user_id FROM activities WHERE recording_key = ?',
          recordingKey,
        )
      : undefined;
    if (!saved)
      return context.json(
        { id: addActivity(database, { ...activity, userId, recordingKey }, { steps }) },
        201,
      );
    if (saved.user_id !== userId) throw new Refusal(403, 'This walk was recorded by another account.');
    // The walker never heard that the first try arrived, and may have changed the form before the next: above all
    // who may see the walk.
    database.run(
      `UPDATE activities SET name = ?, description = ?, activity_type = ?, is_private = ?,
         updated_at = strftime('%Y-%m-%dT%H:%M:%fZ') WHERE id = ?`,
      activity.name,
      activity.description,
      activity.activityType,
      activity.isPrivate ? 1 : 0,
      saved.id,
    );
    return context.json({ id: saved.id });
  });
}

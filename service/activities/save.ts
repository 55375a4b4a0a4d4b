import type { Columns } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { amount, type Fields, readBody, text } from '../core/input';
import { ACTIVITY_WORDS, suggestName } from './names';
import { addActivity, addActivityOnce, markActivityChanged } from './store';
import { readTrack } from './track';

const MAX_FELLS = 500;
const BAD_FIGURES = 'The distance, ascent or time of this activity is missing.';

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
    const activity = readActivity(await readBody(context));
    const { name, description, activityType, isPrivate } = activity;
    const form: Columns = { name, description, activity_type: activityType, is_private: isPrivate };
    const sent_form = JSON.stringify(form);
    const id = addActivityOnce(database, context, {
      add: () => addActivity(database, { ...activity, userId: context.get('user').id }, { sent_form }),
      // Days may have passed since the first try, and the user may have edited the activity meanwhile. So only
      // what they have changed in the recorder's form counts.
      change(earlier) {
        const sent = database.first<{ sent_form: string }>(
          'SELECT sent_form FROM activities WHERE id = ?',
          earlier,
        );
        const before: Columns = JSON.parse(sent!.sent_form);
        const changes = Object.entries(form).filter(([column, value]) => value !== before[column]);
        database.update('activities', earlier, { ...Object.fromEntries(changes), sent_form });
        markActivityChanged(database, earlier);
      },
    });
    return context.json({ id }, 201);
  });
}

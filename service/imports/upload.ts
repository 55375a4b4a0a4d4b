import { settingsOf } from '../accounts/settings';
import { type Activity, addActivity, addActivityOnce, trackSeenBy } from '../activities/store';
import { hillsOn } from '../activities/track';
import { type App, type Core, Refusal } from '../core/http';
import { readForm } from '../core/input';
import { type NamedRecording, readActivityFile, trackOf } from '../files';
import { activityTypeOf, findDuplicate, importedReply, readImported } from './importing';
import { changeDetails, inviteAll, readDay, readDetails, tagHills } from './journal';

const MAX_FILE_BYTES = 52_428_800;

const titleOfFile = (name: string) =>
  name
    .replace(/\.\w+$/, '')
    .replace(/[_-]+/g, ' ')
    .trim();

/** Thrown when the user already has the activity that they want to import. */
export class Duplicate extends Refusal {
  constructor(readonly existingRoute: { id: number; name: string }) {
    super(409, `You already have this activity: ${existingRoute.name.slice(0, 150)}.`);
  }
}

/** A form has either just a "file", or an "activityFile" with the details that the user has entered. */
export function registerUpload(app: App, { database, requireUser, catalogue }: Core) {
  function addRecordings(
    recordings: NamedRecording[],
    userId: number,
    { day, details, isForced }: { day: number; details: Details; isForced: boolean },
  ): number {
    const { activitiesPrivateByDefault } = settingsOf(database, userId);
    const [first] = recordings.flatMap(({ sport, name, fileName, points }) => {
      const track = trackOf({ points }, day);
      // Archives often hold the same walk in several formats, so a file before this one may have added it.
      if (!isForced && findDuplicate(database, userId, track)) return [];
      const activity = readImported(catalogue, {
        userId,
        track,
        activityType: activityTypeOf(sport, 'hiking'),
        // Watches and Strava name their files by numbers. The hills say more.
        name: name ?? (/\p{L}/u.test(fileName) ? fileName : undefined),
        isPrivate: activitiesPrivateByDefault,
        ...details?.activity,
      });
      return addActivity(database, activity, { recorded_live: false, ...details?.columns });
    });
    if (!first) throw new Duplicate(findDuplicate(database, userId, trackOf(recordings[0]!, day))!);
    if (details) {
      tagHills(database, first, details.taggedFells);
      inviteAll(database, first, userId, details.participantIds);
    }
    return first;
  }

  app.post('/api/mobile/gpx/upload', requireUser, async (context) => {
    const form = await readForm(context);
    const file = form.activityFile ?? form.file;
    if (!(file instanceof File)) throw new Refusal(400, 'The file is missing.');
    if (file.size > MAX_FILE_BYTES) throw new Refusal(413, 'This file is larger than 50 MB.');
    const recordings = readActivityFile(file.name, Buffer.from(await file.arrayBuffer()));
    if (recordings.length === 0) throw new Refusal(422, 'There is no track in this file.');
    // The app suggests the file's name as the title. Several activities in one file keep their own names.
    const isTitled = recordings.length === 1 || form.name !== titleOfFile(file.name);
    const details = form.activityFile ? readDetails(isTitled ? form : { ...form, name: '' }) : null;
    const day = details ? readDay(form.date) : Date.now();
    const isForced = context.req.query('force') === 'true';
    const userId = context.get('user').id;

    function changeUpload(earlier: number) {
      if (!details) return;
      const uploaded = database.first<Activity>('SELECT * FROM activities WHERE id = ?', earlier)!;
      const track = trackSeenBy(database, uploaded, userId);
      changeDetails(database, earlier, userId, details, hillsOn(track, catalogue().hills));
      const isTimed = recordings.some(({ points }) => points.some(({ time }) => time !== null));
      if (!isTimed) database.update('activities', earlier, { start_time: new Date(day).toISOString() });
    }

    try {
      const id = addActivityOnce(database, context, {
        add: () => database.transaction(() => addRecordings(recordings, userId, { day, details, isForced })),
        change: changeUpload,
      });
      return context.json({ success: true, route: importedReply(database, id) });
    } catch (error) {
      if (!(error instanceof Duplicate)) throw error;
      const { message, existingRoute } = error;
      return context.json({ success: false, error: message, duplicate: true, existingRoute }, 409);
    }
  });
}

type Details = ReturnType<typeof readDetails> | null;

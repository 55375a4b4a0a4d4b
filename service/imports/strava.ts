import { settingsOf } from '../accounts/settings';
import { measureTrack } from '../activities/measure';
import { addActivity, addActivityOnce, type NewActivity } from '../activities/store';
import type { TrackPoint } from '../activities/track';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { isId, readBody } from '../core/input';
import { activityTypeOf, addAndReplace, findDuplicate, importedReply, readImported } from './importing';
import { encodeLine } from './polyline';
import { addImportJob } from './store';
import { Duplicate } from './upload';

const MAX_AT_ONCE = 200;
const MAX_IN_JOB = 5000;
const LINE_POINTS = 120;
const LATEST_MS = 30 * 24 * 60 * 60_000;

/** Names that devices generate. A name made from the hills says more. */
const GENERIC_NAME = /^(?:Morning|Lunch|Afternoon|Evening|Night) (?:Hike|Walk|Run|Trail Run)$/;

interface Row {
  id: number;
  name: string;
  sport_type: string;
  start_time: string;
  points: string;
}

const sourceOf = (id: number) => `strava:${id}`;

export function registerStrava(app: App, { database, requireUser, catalogue }: Core) {
  function requireConnection(userId: number) {
    const settings = settingsOf(database, userId);
    if (!settings.stravaConnected) throw new Refusal(409, 'Connect Strava in Settings → Connected Apps.');
    return settings;
  }

  /** The activity that an earlier import made of this one, or that the app recorded at the same time. */
  const existing = (userId: number, { id, points }: Row, isBinSearched = false) =>
    database.first<{ id: number; name: string }>(
      'SELECT id, name FROM activities WHERE user_id = ? AND source_id = ? AND (deleted_at IS NULL OR ?)',
      userId,
      sourceOf(id),
      Number(isBinSearched),
    ) ?? findDuplicate(database, userId, JSON.parse(points), isBinSearched);

  /** Marks the activities as known, so that no later sync imports them. */
  const remember = (rows: Row[]) =>
    database.run(
      'UPDATE strava_activities SET is_known = 1 WHERE id IN (SELECT value FROM json_each(?))',
      JSON.stringify(rows.map(({ id }) => id)),
    );

  function readRow(userId: number, row: Row): NewActivity {
    const { stravaAutoRename, activitiesPrivateByDefault } = settingsOf(database, userId);
    return readImported(catalogue, {
      userId,
      track: JSON.parse(row.points),
      activityType: activityTypeOf(row.sport_type, 'unknown'),
      name: stravaAutoRename && GENERIC_NAME.test(row.name) ? '' : row.name,
      isPrivate: activitiesPrivateByDefault,
    });
  }

  const columnsFor = ({ id }: Row) => ({ recorded_live: false, source_id: sourceOf(id) });

  function reply(userId: number, row: Row) {
    const track: TrackPoint[] = JSON.parse(row.points);
    const { distanceM, ascentM, durationSecs } = measureTrack(track);
    const step = Math.max(1, Math.floor(track.length / LINE_POINTS));
    const line = track.filter((_, at) => at % step === 0 || at === track.length - 1);
    const imported = database.first<{ id: number; name: string }>(
      'SELECT id, name FROM activities WHERE user_id = ? AND source_id = ? AND deleted_at IS NULL',
      userId,
      sourceOf(row.id),
    );
    const [start, end] = [track[0]!, track.at(-1)!];
    return {
      id: row.id,
      name: row.name,
      type: row.sport_type.replace('TrailRun', 'Run'),
      sport_type: row.sport_type,
      start_date: row.start_time,
      distance: distanceM,
      total_elevation_gain: ascentM,
      moving_time: durationSecs,
      average_speed: durationSecs > 0 ? distanceM / durationSecs : 0,
      alreadyImported: imported !== undefined,
      importedRoute: imported ?? null,
      map: { summary_polyline: encodeLine(line) },
      start_latlng: [start.lat, start.lng],
      end_latlng: [end.lat, end.lng],
    };
  }

  app.get('/api/mobile/strava/activities', requireUser, (context) => {
    const userId = context.get('user').id;
    requireConnection(userId);
    const page = Number(context.req.query('page') ?? 1);
    const perPage = Number(context.req.query('perPage') ?? 30);
    if (!isId(page) || !isId(perPage) || perPage > MAX_AT_ONCE) {
      throw new Refusal(400, 'That page does not exist.');
    }
    const rows = database.all<Row>(
      'SELECT * FROM strava_activities WHERE user_id = ? ORDER BY start_time DESC LIMIT ? OFFSET ?',
      userId,
      perPage + 1,
      (page - 1) * perPage,
    );
    return context.json({
      activities: rows.slice(0, perPage).map((row) => reply(userId, row)),
      hasMore: rows.length > perPage,
    });
  });

  app.post('/api/mobile/strava/import', requireUser, async (context) => {
    const userId = context.get('user').id;
    requireConnection(userId);
    const { stravaActivityId, force } = await readBody(context);
    const row = database.first<Row>(
      'SELECT * FROM strava_activities WHERE id = ? AND user_id = ?',
      Number(stravaActivityId),
      userId,
    );
    if (!row) throw new Refusal(404, 'This activity could not be found on Strava.');
    try {
      const id = addActivityOnce(database, context, {
        add() {
          const earlier = existing(userId, row);
          if (earlier && force !== true) throw new Duplicate(earlier);
          remember([row]);
          return addAndReplace(database, earlier?.id, readRow(userId, row), columnsFor(row));
        },
      });
      return context.json({ success: true, route: importedReply(database, id) });
    } catch (error) {
      if (!(error instanceof Duplicate)) throw error;
      return context.json({ success: false, duplicate: true, existingRoute: error.existingRoute });
    }
  });

  app.post('/api/mobile/strava/sync', requireUser, (context) => {
    const userId = context.get('user').id;
    requireConnection(userId);
    const latest = database.all<Row>(
      `SELECT * FROM strava_activities WHERE user_id = ? AND start_time > ? AND NOT is_known
       ORDER BY start_time DESC`,
      userId,
      new Date(Date.now() - LATEST_MS).toISOString(),
    );
    const ids = database.transaction(() => {
      remember(latest);
      // Adds each activity before it checks the next: Strava often has the same walk from two devices.
      return latest.flatMap((row) =>
        existing(userId, row, true) ? [] : addActivity(database, readRow(userId, row), columnsFor(row)),
      );
    });
    return context.json({
      imported: ids.length,
      importedActivities: ids.map((id) => importedReply(database, id)),
    });
  });

  app.post('/api/import-jobs', requireUser, async (context) => {
    const userId = context.get('user').id;
    requireConnection(userId);
    const { type, activityIds, force } = await readBody(context);
    const isSound = type === 'strava' && Array.isArray(activityIds) && activityIds.length <= MAX_IN_JOB;
    if (!isSound) throw new Refusal(400, 'Choose the activities to import.');
    const chosen = new Set(activityIds);
    const rows = database
      .all<Row>('SELECT * FROM strava_activities WHERE user_id = ? ORDER BY start_time DESC', userId)
      .filter(({ id }) => chosen.has(id));
    const jobId = addOnce(database, context, {
      add() {
        remember(rows);
        const activities = rows.flatMap((row) => {
          const earlier = existing(userId, row);
          if (earlier && force !== true) return [];
          return { ...readRow(userId, row), more: columnsFor(row), replaces: earlier?.id };
        });
        return addImportJob(database, userId, type, activities);
      },
    });
    return context.json({ job: { id: String(jobId) } }, 201);
  });
}

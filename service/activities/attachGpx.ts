import type { Columns } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { readFile } from '../core/uploads';
import { heightAt } from '../country/heights';
import { readWholeGpx, trackOf } from '../files';
import { measureTrack } from './measure';
import { plannedSecs, waypointsAlong } from './plans';
import { markActivityChanged, ownActivity, setFells, setTrack, trackSeenBy } from './store';
import { hillsOn, lineOf } from './track';

export function registerAttachGpx(app: App, { database, requireUser, catalogue }: Core) {
  app.post('/api/mobile/activity/:id{[0-9]+}/attach-gpx', requireUser, async (context) => {
    const { content } = await readFile(context, {
      kinds: ['gpx', 'file'],
      maxMebibytes: 25,
      field: 'gpxFile',
    });
    const activity = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    const track = trackOf(readWholeGpx(content), Date.parse(activity.start_time)).map((point) =>
      // Planned routes often come without heights. The climb would then be missing from the walking time.
      activity.completed ? point : { ...point, ele: point.ele ?? heightAt([point.lng, point.lat]) },
    );
    if (track.length < 2)
      throw new Refusal(422, 'There is no track in this file. Please choose another GPX file.');
    const { hills } = catalogue();
    const { distanceM, ascentM, descentM, durationSecs } = measureTrack(track);
    const following: Columns = activity.completed
      ? // Without times in the file, the old duration stays.
        { ...(durationSecs > 0 && { duration_secs: durationSecs }) }
      : {
          duration_secs: plannedSecs(activity.activity_type, distanceM, ascentM),
          waypoints: JSON.stringify(waypointsAlong(lineOf(track), hills)),
        };
    const before = hillsOn(trackSeenBy(database, activity, activity.user_id), hills);
    database.transaction(() => {
      setFells(database, activity.id, { before, now: hillsOn(track, hills) });
      setTrack(database, activity.id, track);
      database.update('activities', activity.id, {
        distance_m: distanceM,
        ascent_m: ascentM,
        descent_m: descentM,
        ...following,
      });
      markActivityChanged(database, activity.id);
    });
    return context.json({ success: true, distanceKm: distanceM / 1000, ascentM });
  });
}

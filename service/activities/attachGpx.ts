import type { App, Core } from '../core/http';
import { readFile } from '../core/uploads';
import { figuresOf } from './figures';
import { readGpx } from './gpx';
import { ownActivity, setTrack, touch } from './store';

export function registerAttachGpx(app: App, { database, requireUser }: Core) {
  app.post('/api/mobile/activity/:id{[0-9]+}/attach-gpx', requireUser, async (context) => {
    const activity = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    const { content } = await readFile(context, {
      kinds: ['gpx', 'file'],
      maxMebibytes: 25,
      field: 'gpxFile',
    });
    const track = readGpx(content.toString('utf8'));
    const { elevation } = figuresOf(track);
    const { totalDistKm = 0, totalAscent = 0, totalDescent = 0 } = elevation ?? {};
    database.transaction(() => {
      setTrack(database, activity.id, track);
      database.update('activities', activity.id, {
        distance_m: Math.round(totalDistKm * 1000),
        ascent_m: totalAscent,
        descent_m: totalDescent,
        duration_secs: Math.max(0, (track.at(-1)!.time - track[0]!.time) / 1000),
      });
      touch(database, activity.id);
    });
    return context.json({ success: true, distanceKm: totalDistKm, ascentM: totalAscent });
  });
}

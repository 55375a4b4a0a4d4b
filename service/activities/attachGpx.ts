import type { App, Core } from '../core/http';
import { readFile } from '../core/uploads';
import type { Position } from '../maps/grid';
import { hillsAlong } from '../routes/hills';
import { figuresOf } from './figures';
import { readGpx } from './gpx';
import { ownActivity, setFells, setTrack, touch, trackSeenBy } from './store';
import type { TrackPoint } from './track';

export function registerAttachGpx(app: App, { database, requireUser, catalogue }: Core) {
  const hillsOn = (track: TrackPoint[]) => {
    const line = track.map(({ lat, lng }): Position => [lng, lat]);
    return hillsAlong(line, catalogue().hills).map(({ hill }) => hill.name);
  };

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
    const before = hillsOn(trackSeenBy(database, activity, activity.user_id));
    database.transaction(() => {
      setFells(database, activity.id, { before, now: hillsOn(track) });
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

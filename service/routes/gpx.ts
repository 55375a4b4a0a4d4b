import { maySeeDetail, pointsSeenBy, visibleActivity } from '../activities/store';
import { type App, type Core, Refusal } from '../core/http';

const escaped = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

/** The heart rate in the GPX extension that other apps read. */
const heartRate = (hr: number) =>
  `<extensions><gpxtpx:TrackPointExtension><gpxtpx:hr>${hr}</gpxtpx:hr></gpxtpx:TrackPointExtension></extensions>`;

export function registerGpx(app: App, { database, allowVisitors }: Core) {
  app.get('/api/mobile/activity/:id{[0-9]+}/gpx-download', allowVisitors, (context) => {
    const viewerId = context.get('viewerId');
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    const track = maySeeDetail(activity, viewerId, 'allowGpxDownload')
      ? pointsSeenBy(database, activity, viewerId)
      : [];
    if (track.length < 2) throw new Refusal(404, 'This activity has no route.');
    const isWalked = activity.completed === 1;
    const points = track.map(({ lat, lng, ele, time, hr, segmentBreak }, at) => {
      const height = ele === null ? '' : `<ele>${ele}</ele>`;
      const moment = isWalked && time !== undefined ? `<time>${new Date(time).toISOString()}</time>` : '';
      const gap = at > 0 && segmentBreak ? '</trkseg><trkseg>' : '';
      return `${gap}<trkpt lat="${lat}" lon="${lng}">${height}${moment}${hr ? heartRate(hr) : ''}</trkpt>`;
    });
    const gpx = [
      '<?xml version="1.0" encoding="UTF-8"?>',
      '<gpx version="1.1" creator="Scarrowden" xmlns="http://www.topografix.com/GPX/1/1"',
      ' xmlns:gpxtpx="http://www.garmin.com/xmlschemas/TrackPointExtension/v1">',
      `<trk><name>${escaped(activity.name)}</name><trkseg>`,
      ...points,
      '</trkseg></trk></gpx>',
    ].join('\n');
    return context.body(gpx, 200, { 'Content-Type': 'application/gpx+xml' });
  });
}

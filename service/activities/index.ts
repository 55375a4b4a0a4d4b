import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerAttachGpx } from './attachGpx';
import { registerBin } from './bin';
import { registerComments } from './comments';
import { registerCompanions } from './companions';
import { registerDetails } from './details';
import { registerEdit } from './edit';
import { registerFeeds } from './feeds';
import { registerParticipants } from './participants';
import { registerPhotos } from './photos';
import { activityReply } from './reply';
import { registerSave } from './save';
import { registerSocial } from './social';
import { registerStitch } from './stitch';
import { pointsSeenBy, visibleActivity } from './store';
import { activityTables } from './tables';
import { mapPointsOf, stretchesOf } from './track';

export function registerActivities(app: App, core: Core) {
  const { database, allowVisitors } = core;
  migrate(database, 'activities', activityTables);
  registerSave(app, core);
  registerPhotos(app, core);
  registerFeeds(app, core);
  registerBin(app, core);
  registerEdit(app, core);
  registerSocial(app, core);
  registerComments(app, core);
  registerDetails(app, core);
  registerCompanions(app, core);
  registerParticipants(app, core);
  registerAttachGpx(app, core);
  registerStitch(app, core);

  app.get('/api/mobile/activity/:id{[0-9]+}', allowVisitors, (context) => {
    const viewerId = context.get('viewerId');
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    return context.json({
      ...activityReply(core, activity, viewerId),
      mapPoints: mapPointsOf(stretchesOf(pointsSeenBy(database, activity, viewerId))),
    });
  });
}

import { type App, type Core, Refusal } from '../core/http';
import { readBody } from '../core/input';
import { changeSettings, settingsOf } from './settings';

/**
 * Connecting an account needs Strava itself, so the practice service can't offer it. Only the demonstration
 * account is connected, from the start.
 */
export function registerStravaAccount(app: App, { database, requireUser }: Core) {
  const path = '/api/strava/settings';

  app.get(path, requireUser, (context) => {
    const { stravaConnected, stravaAutoSync, stravaAutoRename } = settingsOf(
      database,
      context.get('user').id,
    );
    return context.json({
      connected: stravaConnected,
      available: stravaConnected,
      autoSync: stravaAutoSync,
      autoRename: stravaAutoRename,
    });
  });

  app.patch(path, requireUser, async (context) => {
    const { autoSync, autoRename } = await readBody(context);
    changeSettings(database, context.get('user').id, {
      ...(typeof autoSync === 'boolean' && { stravaAutoSync: autoSync }),
      ...(typeof autoRename === 'boolean' && { stravaAutoRename: autoRename }),
    });
    return context.json({ success: true });
  });

  app.delete('/api/strava/disconnect', requireUser, (context) => {
    changeSettings(database, context.get('user').id, { stravaConnected: false });
    return context.json({ success: true });
  });

  app.get('/api/mobile/strava/connect', requireUser, () => {
    throw new Refusal(404, 'Strava can’t be connected to the practice service.');
  });
}

import type { App, Core } from '../core/http';
import { readBody, text } from '../core/input';

const MAX_TOKEN_LENGTH = 4096;
const NO_TOKEN = 'The notification token is missing.';

export function registerPushTokens(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/account/push-token';

  app.post(path, requireUser, async (context) => {
    const { token, device } = await readBody(context);
    // A phone has one push token. Its notifications go to the user who signed in on it last.
    database.run(
      'INSERT OR REPLACE INTO push_tokens (token, user_id, device) VALUES (?, ?, ?)',
      text(token, MAX_TOKEN_LENGTH, NO_TOKEN),
      context.get('user').id,
      text(device, 40, 'The kind of device is missing.'),
    );
    return context.json({});
  });

  app.delete(path, requireUser, async (context) => {
    const token = text((await readBody(context)).token, MAX_TOKEN_LENGTH, NO_TOKEN);
    database.run('DELETE FROM push_tokens WHERE token = ? AND user_id = ?', token, context.get('user').id);
    return context.json({});
  });
}

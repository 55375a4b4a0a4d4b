import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { asText, readBody } from '../core/input';
import { hashPassword, passwordMatches } from '../core/secrets';
import { readNewPassword } from './fields';
import { sendLink } from './mail';
import { changePassword, endAllSessions } from './sessions';

export const passwordOf = (database: Database, userId: number) =>
  database.first<{ password: string | null }>('SELECT password FROM users WHERE id = ?', userId)!.password;

export function registerSecurity(app: App, core: Core) {
  const { database, requireUser } = core;

  app.patch('/api/mobile/account/change-password', requireUser, async (context) => {
    const { id } = context.get('user');
    const { currentPassword, newPassword } = await readBody(context);
    // Not 401: the session is still valid, and the app would end it.
    if (!(await passwordMatches(asText(currentPassword), passwordOf(database, id)))) {
      throw new Refusal(403, 'Your current password is incorrect. Please try again.');
    }
    changePassword(database, id, await hashPassword(readNewPassword(newPassword)));
    return context.json({ message: 'Your password has been changed. Please sign in again.' });
  });

  app.post('/api/mobile/account/reset-password', requireUser, (context) => {
    const user = context.get('user');
    sendLink(core, 'reset', user);
    return context.json({ message: `A secure password link is on its way to ${user.email}.` });
  });

  app.post('/api/mobile/account/sign-out-all', requireUser, (context) => {
    endAllSessions(database, context.get('user').id);
    return context.json({ success: true });
  });
}

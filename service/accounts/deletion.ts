import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { asText, readBody } from '../core/input';
import { digest, passwordMatches } from '../core/secrets';
import { passwordOf } from './security';
import { bearerToken, endAllSessions } from './sessions';

const DAY_MS = 24 * 60 * 60_000;
const HELD_DAYS = 30;
const FRESH_MINUTES = 5;

/** Deletes accounts for good once they have been closed for 30 days, with all their data. */
export const removeDeletedAccounts = (database: Database) =>
  database.run('DELETE FROM users WHERE closed_at < ?', Date.now() - HELD_DAYS * DAY_MS);

/** Closing an account hides it from everybody. The user gets it back by signing in again within 30 days. */
export function registerDeletion(app: App, { database, requireUser }: Core) {
  const hasJustSignedIn = (token: string) =>
    database.first(
      `SELECT 1 FROM sessions WHERE token_digest = ? AND julianday('now') - julianday(created_at) < ?`,
      digest(token),
      FRESH_MINUTES / (24 * 60),
    ) !== undefined;

  app.delete('/api/mobile/account/delete', requireUser, async (context) => {
    const { id } = context.get('user');
    const { confirm, password } = await readBody(context);
    if (confirm !== 'DELETE MY ACCOUNT')
      throw new Refusal(400, 'Please confirm that you want to delete your account.');
    const hash = passwordOf(database, id);
    if (hash && !(await passwordMatches(asText(password), hash))) {
      throw new Refusal(403, 'That password is incorrect. Please try again.');
    }
    if (!hash && !hasJustSignedIn(bearerToken(context))) {
      throw new Refusal(403, 'Please verify that it is you, then try again.', 'MOBILE_REAUTH_REQUIRED');
    }
    database.transaction(() => {
      database.update('users', id, { closed_at: Date.now() });
      endAllSessions(database, id);
    });
    return context.json({
      message: 'Your account is now hidden. Sign in within 30 days to get everything back.',
    });
  });
}

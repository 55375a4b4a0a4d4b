import type { Context, MiddlewareHandler } from 'hono';
import type { Database } from '../core/database';
import { type Env, Refusal, type User, VISITOR } from '../core/http';
import { digest, newToken } from '../core/secrets';

export const bearerToken = (context: Context) =>
  /^Bearer (\S+)$/i.exec(context.req.header('Authorization') ?? '')?.[1] ?? '';

/** Every kind of sign-in ends here. An account that was waiting to be deleted is opened again. */
export function startSession(database: Database, userId: number) {
  const token = newToken();
  database.run('UPDATE users SET closed_at = NULL WHERE id = ?', userId);
  database.insert('sessions', { token_digest: digest(token), user_id: userId });
  const user = database.first<User>('SELECT id, name, image, email, role FROM users WHERE id = ?', userId);
  return { token, user };
}

export function endSession(database: Database, context: Context) {
  database.run('DELETE FROM sessions WHERE token_digest = ?', digest(bearerToken(context)));
}

/** Also stops push notifications, which would still show on the phones' locked screens. */
export function endAllSessions(database: Database, userId: number) {
  database.run('DELETE FROM sessions WHERE user_id = ?', userId);
  database.run('DELETE FROM push_tokens WHERE user_id = ?', userId);
}

/** Also ends all sessions and unused reset links, so that anybody who knew the old password is locked out. */
export function changePassword(database: Database, userId: number, password: string) {
  database.transaction(() => {
    database.update('users', userId, { password });
    database.run("DELETE FROM mail_links WHERE user_id = ? AND purpose = 'reset'", userId);
    endAllSessions(database, userId);
  });
}

export function requireUserOf(database: Database): MiddlewareHandler<Env> {
  return async (context, next) => {
    const user = database.first<User>(
      `SELECT users.id, name, image, email, role FROM users
       JOIN sessions ON sessions.user_id = users.id WHERE token_digest = ?`,
      digest(bearerToken(context)),
    );
    if (!user) throw new Refusal(401, 'Your session has expired. Please sign in again.');
    context.set('user', user);
    context.set('viewerId', user.id);
    await next();
  };
}

export function allowVisitorsOf(requireUser: MiddlewareHandler<Env>): MiddlewareHandler<Env> {
  return async (context, next) => {
    if (context.req.header('Authorization')) return requireUser(context, next);
    context.set('viewerId', VISITOR);
    await next();
  };
}

import { createHash, randomBytes } from 'node:crypto';
import type { MiddlewareHandler } from 'hono';
import type { Database } from '../core/database';
import { type Env, Refusal, type User } from '../core/http';

/** Only the digest is kept, so that a copy of the database opens nobody's account. */
const digest = (token: string) => createHash('sha256').update(token).digest('hex');

export function startSession(database: Database, userId: number): string {
  const token = randomBytes(32).toString('hex');
  database.run('INSERT INTO sessions (token_digest, user_id) VALUES (?, ?)', digest(token), userId);
  return token;
}

export function endSession(database: Database, token: string) {
  database.run('DELETE FROM sessions WHERE token_digest = ?', digest(token));
}

export const bearerToken = (header: string | undefined) => /^Bearer ([0-9a-f]{64})$/i.exec(header ?? '')?.[1];

export function requireUserOf(database: Database): MiddlewareHandler<Env> {
  return async (context, next) => {
    const token = bearerToken(context.req.header('Authorization'));
    const user =
      token &&
      database.first<User>(
        `SELECT users.id, name, email, image, role FROM users
         JOIN sessions ON sessions.user_id = users.id WHERE token_digest = ?`,
        digest(token),
      );
    if (!user) throw new Refusal(401, 'Your session has expired. Please sign in again.');
    context.set('user', user);
    await next();
  };
}

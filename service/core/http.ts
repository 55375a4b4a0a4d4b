import type { Context, Hono, MiddlewareHandler } from 'hono';
import type { Database } from './database';

export interface User {
  id: number;
  name: string;
  email: string;
  image: string | null;
  role: 'admin' | 'user';
}

/** What handlers behind `requireUser` find in their context. */
export interface Env {
  Variables: { user: User };
}

export type App = Hono<Env>;

/** What every area gets to work with. */
export interface Core {
  database: Database;
  /** Put before a handler, it refuses requests without a session and gives the handler `context.get('user')`. */
  requireUser: MiddlewareHandler<Env>;
}

/** Throw it anywhere in a handler: the reply gets the status and a text that the app may show. */
export class Refusal extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 409 | 413 | 415 | 422 | 429,
    message: string,
    /** For refusals that the app tells apart. */
    readonly code?: string,
  ) {
    super(message);
  }
}

export function replyToError(error: Error, context: Context) {
  if (error instanceof Refusal) {
    return context.json({ error: error.message, code: error.code }, error.status);
  }
  console.error(error);
  return context.json({ error: 'Scarrowden is having trouble right now. Please try again shortly.' }, 500);
}

import type { Context, Hono, MiddlewareHandler } from 'hono';
import { html } from 'hono/html';
import type { Catalogue } from '../country/hills';
import type { Database } from './database';
import { page } from './page';

export interface User {
  id: number;
  name: string;
  email: string;
  image: string | null;
  role: 'admin' | 'user';
}

/** Nobody's id: a viewer who hasn't signed in. */
export const VISITOR = 0;

/** What handlers find in their context: `user` behind `requireUser` only, `viewerId` behind `welcomeVisitors` too. */
export interface Env {
  Variables: { user: User; viewerId: number };
}

export type App = Hono<Env>;

/** The practice service has no post office: whoever starts it says where its mails go. */
export interface Mail {
  to: string;
  subject: string;
  /** Path on this service that the reader is to open. */
  link: string;
}

/** What every area gets to work with. */
export interface Core {
  database: Database;
  /** Put before a handler, it refuses requests without a session and gives the handler `context.get('user')`. */
  requireUser: MiddlewareHandler<Env>;
  /** Put before a handler, it lets everybody in; a token that opens no session is refused all the same. */
  welcomeVisitors: MiddlewareHandler<Env>;
  catalogue: () => Catalogue;
  deliverMail: (mail: Mail) => void;
}

/** Throw it anywhere in a handler: the reply gets the status and a text that the app may show. */
export class Refusal extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 409 | 413 | 415 | 422,
    message: string,
    /** For refusals that the app tells apart. */
    readonly code?: string,
  ) {
    super(message);
  }
}

export function replyToError(error: Error, context: Context) {
  const refusal = error instanceof Refusal ? error : undefined;
  if (!refusal) console.error(error);
  const status = refusal?.status ?? 500;
  const message = refusal?.message ?? 'Scarrowden is having trouble right now. Please try again shortly.';
  if (context.req.path.startsWith('/api/')) {
    return context.json({ error: message, code: refusal?.code }, status);
  }
  return context.html(page('That did not work', html`<p>${message}</p>`), status);
}

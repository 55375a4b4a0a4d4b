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

/** The viewer's id when nobody is signed in. */
export const VISITOR = 0;

/** `user` is only set behind `requireUser`, `viewerId` also behind `allowVisitors`. */
export interface Env {
  Variables: { user: User; viewerId: number };
}

export type App = Hono<Env>;

/** The service can't send mail itself. `deliverMail` decides what happens to it. */
export interface Mail {
  to: string;
  subject: string;
  /** The path on this service that the mail links to. */
  link: string;
}

/** What every area of the service gets to work with. */
export interface Core {
  database: Database;
  /** Middleware: refuses requests without a valid session, and sets `context.get('user')`. */
  requireUser: MiddlewareHandler<Env>;
  /** Middleware: also lets in requests without a session. An invalid token is still refused. */
  allowVisitors: MiddlewareHandler<Env>;
  catalogue: () => Catalogue;
  deliverMail: (mail: Mail) => void;
}

/** Throw this anywhere in a handler. The app may show the message to the user. */
export class Refusal extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 409 | 413 | 415 | 422,
    message: string,
    /** Lets the app tell refusals with the same status apart. */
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

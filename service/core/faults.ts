import { setTimeout } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { type App, Refusal } from './http';
import { amount, readBody, text } from './input';

interface Fault {
  status?: number;
  delayMs?: number;
  /** What was asked is done, but nobody hears of it. */
  isLost?: boolean;
}

const UNREADABLE = 'Name a path, and a status, a delay in milliseconds or "lost": true.';

/**
 * Bad weather on demand, for trying late and failed answers:
 *
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/feed/following", "delayMs": 5000}'
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/messages/*", "status": 503}'
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/routes", "lost": true}'
 *
 * A fault stays until the same path is sent alone, or the service ends. Of a lost answer a browser may ask once more by
 * itself before the app hears of it.
 */
export function registerFaults(app: App) {
  const faults = new Map<string, Fault>();

  app.post('/api/practice/faults', async (context) => {
    const origin = context.req.header('Origin');
    // Any page in the same browser can send requests here.
    if (origin && origin !== new URL(context.req.url).origin)
      throw new Refusal(403, 'Only the app itself may ask for this.');
    const { path, status, delayMs, lost } = await readBody(context);
    const where = text(path, 500, UNREADABLE);
    if (status === undefined && delayMs === undefined && lost !== true) faults.delete(where);
    else {
      faults.set(where, {
        ...(status !== undefined && { status: amount(status, UNREADABLE) }),
        ...(delayMs !== undefined && { delayMs: amount(delayMs, UNREADABLE) }),
        ...(lost === true && { isLost: true }),
      });
    }
    return context.json({ faults: Object.fromEntries(faults) });
  });

  app.use(async (context, next) => {
    const { path } = context.req;
    const fault = [...faults].find(([where]) =>
      where.endsWith('*') ? path.startsWith(where.slice(0, -1)) : path === where,
    )?.[1];
    if (fault?.delayMs) await setTimeout(fault.delayMs);
    if (fault?.status) return Response.json({ error: 'This was made to fail.' }, { status: fault.status });
    await next();
    if (!fault?.isLost) return;
    // Tests without a server have no line that could be cut.
    const { incoming }: Partial<HttpBindings> = context.env ?? {};
    incoming?.socket.destroy();
    context.res = Response.json({ error: 'This answer was lost.' }, { status: 504 });
  });
}

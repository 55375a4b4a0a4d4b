import { setTimeout } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { type App, Refusal } from './http';
import { amount, readBody, text } from './input';

interface Fault {
  status?: number;
  delayMs?: number;
  /** The request is carried out, but its answer never arrives. */
  isLost?: boolean;
}

const UNREADABLE = 'Name a path, and a status, a delay in milliseconds or "lost": true.';

/**
 * Makes requests slow or lets them fail, to try how the app copes:
 *
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/feed/following", "delayMs": 5000}'
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/messages/*", "status": 503}'
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/routes", "lost": true}'
 *
 * A fault lasts until the service ends, or until the same path is sent without any fault. After a lost answer,
 * the browser may repeat the request by itself before the app notices.
 */
export function registerFaults(app: App) {
  const faults = new Map<string, Fault>();

  app.post('/api/practice/faults', async (context) => {
    const origin = context.req.header('Origin');
    // Any web page that is open in the same browser can send requests here.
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
    // Tests that call the app directly have no connection to cut.
    const { incoming }: Partial<HttpBindings> = context.env ?? {};
    incoming?.socket.destroy();
    context.res = Response.json({ error: 'This answer was lost.' }, { status: 504 });
  });
}

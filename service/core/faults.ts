import { setTimeout } from 'node:timers/promises';
import type { App } from './http';
import { amount, readBody, text } from './input';

interface Fault {
  status?: number;
  delayMs?: number;
}

const UNREADABLE = 'Name a path, and a status or a delay in milliseconds.';

/**
 * Bad weather on demand, for trying late and failed answers:
 *
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/feed/following", "delayMs": 5000}'
 *     curl localhost:8787/api/practice/faults --json '{"path": "/api/mobile/messages/*", "status": 503}'
 *
 * A fault stays until the same path is sent without status and delay, or the service ends.
 */
export function registerFaults(app: App) {
  const faults = new Map<string, Fault>();

  app.post('/api/practice/faults', async (context) => {
    const { path, status, delayMs } = await readBody(context);
    const where = text(path, 500, UNREADABLE);
    if (status === undefined && delayMs === undefined) faults.delete(where);
    else {
      faults.set(where, {
        ...(status !== undefined && { status: amount(status, UNREADABLE) }),
        ...(delayMs !== undefined && { delayMs: amount(delayMs, UNREADABLE) }),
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
    if (!fault?.status) return next();
    return Response.json({ error: 'This was made to fail.' }, { status: fault.status });
  });
}

import type { Context } from 'hono';
import { migrate } from '../core/database';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { readBody } from '../core/input';
import { dismissImportJob, importJobs, importNext, ownImportJob } from './store';
import { importTables } from './tables';

const IMPORTED_AT_ONCE = 5;

export function registerImports(app: App, { database, requireUser }: Core) {
  migrate(database, 'imports', importTables);

  const jobOf = (context: Context<Env>) =>
    ownImportJob(database, Number(context.req.param('id')), context.get('user').id);

  app.get('/api/import-jobs', requireUser, (context) =>
    context.json({ jobs: importJobs(database, context.get('user').id) }),
  );

  app.get('/api/import-jobs/:id{[0-9]+}', requireUser, (context) => context.json({ job: jobOf(context) }));

  app.post('/api/import-jobs/:id{[0-9]+}/process', requireUser, (context) => {
    importNext(database, Number(jobOf(context).id), IMPORTED_AT_ONCE);
    return context.json({ job: jobOf(context) });
  });

  app.patch('/api/import-jobs/:id{[0-9]+}', requireUser, async (context) => {
    const { id } = jobOf(context);
    const { status } = await readBody(context);
    if (status !== 'dismissed') throw new Refusal(400, 'An import can only be dismissed.');
    dismissImportJob(database, Number(id));
    return context.json({ job: jobOf(context) });
  });
}

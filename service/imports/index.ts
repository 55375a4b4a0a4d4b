import type { Context } from 'hono';
import { migrate } from '../core/database';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { isId, readBody } from '../core/input';
import { registerJournal } from './journal';
import { dismissImportJob, importJobs, importNext, ownImportJob } from './store';
import { registerStrava } from './strava';
import { importTables } from './tables';
import { registerUpload } from './upload';

const IMPORTED_AT_ONCE = 5;

export function registerImports(app: App, core: Core) {
  const { database, requireUser } = core;
  migrate(database, 'imports', importTables);
  registerUpload(app, core);
  registerJournal(app, core);
  registerStrava(app, core);

  /** Undoes an import: all of its activities go to the bin. */
  app.post('/api/mobile/activity/batch-delete', requireUser, async (context) => {
    const { ids } = await readBody(context);
    if (!Array.isArray(ids) || !ids.every(isId)) throw new Refusal(400, 'Choose the activities to delete.');
    database.run(
      `UPDATE activities SET deleted_at = strftime('%Y-%m-%dT%H:%M:%fZ')
       WHERE user_id = ? AND deleted_at IS NULL AND id IN (SELECT value FROM json_each(?))`,
      context.get('user').id,
      JSON.stringify(ids),
    );
    return context.json({ success: true });
  });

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

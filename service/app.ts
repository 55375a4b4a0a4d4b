import { Hono } from 'hono';
import { requireUserOf } from './accounts/sessions';
import { accountTables } from './accounts/tables';
import { migrate, openDatabase } from './core/database';
import { type Env, replyToError } from './core/http';
import { registerMaps } from './maps';
import { servePages } from './pages';

export interface AppOptions {
  /** Path of the SQLite file; in memory when left out. */
  database?: string;
  /** The built app, served for every address outside the API. */
  webFolder?: string;
  /** How many hills the map has; all of the demonstration hills when left out. */
  hillCount?: number;
}

export function createApp({ database: path = ':memory:', webFolder, hillCount }: AppOptions = {}) {
  const database = openDatabase(path);
  migrate(database, 'accounts', accountTables);

  const app = new Hono<Env>();
  app.onError(replyToError);
  const core = { database, requireUser: requireUserOf(database) };
  registerMaps(app, { ...core, hillCount });
  app.all('/api/*', (context) => context.json({ error: 'There is nothing at this address.' }, 404));
  if (webFolder) servePages(app, webFolder);
  return Object.assign(app, { close: () => database.close() });
}

import type { Database } from '../core/database';
import type { App, Core } from '../core/http';

/**
 * Tables with secrets, and tables whose rows aren't the user's own data. In `companion_dismissals`, `user_id`
 * is the person who was dismissed, not the one who dismissed them.
 */
const LEFT_OUT_TABLES = [
  'sessions',
  'mail_links',
  'push_tokens',
  'google_codes',
  'identities',
  'answered_requests',
  'companion_dismissals',
];
const SECRET_COLUMN = /password|token|digest|key/;
const OWNER_COLUMNS = ['user_id', 'sender_id', 'follower_id', 'blocker_id', 'author_id', 'reporter_id'];

/** Finds the user's tables by their columns, so that the export also includes tables that are added later. */
function ownTables(database: Database) {
  return database
    .all<{ name: string }>(`SELECT name FROM sqlite_schema WHERE type = 'table'`)
    .filter(({ name }) => !LEFT_OUT_TABLES.includes(name))
    .flatMap(({ name }) => {
      const columns = database.all<{ name: string; type: string }>(`PRAGMA table_info(${name})`);
      const owner = OWNER_COLUMNS.find((column) => columns.some((each) => each.name === column));
      const kept = columns.filter((column) => column.type !== 'BLOB' && !SECRET_COLUMN.test(column.name));
      return owner ? [{ name, owner, columns: kept.map((column) => column.name).join(', ') }] : [];
    });
}

export function registerExport(app: App, { database, requireUser }: Core) {
  app.get('/api/mobile/account/export', requireUser, (context) => {
    const { id } = context.get('user');
    const account = database.first(
      'SELECT id, name, email, image, location, bio, role, created_at, settings FROM users WHERE id = ?',
      id,
    );
    const data = ownTables(database).map(({ name, owner, columns }) => [
      name,
      database.all(`SELECT ${columns} FROM ${name} WHERE ${owner} = ?`, id),
    ]);
    // These tables name the activity, not its owner.
    const partsOfActivities = ['activity_tracks', 'activity_fells'].map((name) => [
      name,
      database.all(
        `SELECT ${name}.* FROM ${name} JOIN activities ON activities.id = activity_id WHERE user_id = ?`,
        id,
      ),
    ]);
    return context.json({
      exportedAt: new Date().toISOString(),
      account,
      ...Object.fromEntries([...data, ...partsOfActivities]),
    });
  });
}

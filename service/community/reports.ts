import type { Context } from 'hono';
import { personOf } from '../accounts/people';
import { type Database, type Migration, migrate } from '../core/database';
import { type App, type Core, type Env, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { asText, isId, readBody, text } from '../core/input';

const reportTables: Migration[] = [
  `CREATE TABLE reports (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     reporter_id INTEGER REFERENCES users ON DELETE SET NULL,
     kind TEXT NOT NULL,
     record_id INTEGER NOT NULL,
     reason TEXT NOT NULL,
     details TEXT NOT NULL,
     conversation_id INTEGER,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT`,
];

type Reported = 'member' | 'forum post' | 'forum reply';

/** Saves a report for the people who run the service. */
export async function saveReport(database: Database, context: Context<Env>, kind: Reported, id: number) {
  const { reason, details, conversationId } = await readBody(context);
  const report = {
    reporter_id: context.get('user').id,
    kind,
    record_id: id,
    reason: text(reason, 100, 'Choose a reason for your report.'),
    details: asText(details).slice(0, 1000),
    conversation_id: isId(conversationId) ? conversationId : null,
  };
  addOnce(database, context, {
    add: () => database.insert('reports', report),
    change: (earlier) => database.update('reports', earlier, report),
  });
}

export function registerReports(app: App, { database, requireUser }: Core) {
  migrate(database, 'reports', reportTables);

  app.post('/api/community/users/:id{[0-9]+}/report', requireUser, async (context) => {
    const id = Number(context.req.param('id'));
    if (!personOf(database, id, context.get('user').id)) {
      throw new Refusal(404, 'This member could not be found.');
    }
    await saveReport(database, context, 'member', id);
    return context.json({ success: true });
  });
}

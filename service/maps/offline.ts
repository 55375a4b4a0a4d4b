import type { Context } from 'hono';
import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { asJson, readBody } from '../core/input';
import { digest, newToken } from '../core/secrets';

/** An interrupted download can be finished within this time. */
const SESSION_MS = 30 * 24 * 60 * 60 * 1000;
const MAX_REPORT_CHARS = 64 * 1024;

function startOfflineSession(database: Database, userId: number) {
  const offlineToken = newToken();
  const expiresMs = Date.now() + SESSION_MS;
  database.run('DELETE FROM offline_map_sessions WHERE expires_ms < ?', Date.now());
  database.insert('offline_map_sessions', {
    token_digest: digest(offlineToken),
    user_id: userId,
    expires_ms: expiresMs,
  });
  return { offlineToken, expiresAt: new Date(expiresMs).toISOString() };
}

/**
 * The map view can't send a session token, so the tiles of the normal map need none. A download has its own
 * token in the address. Expired and invented tokens are refused.
 */
export function readOfflineToken(database: Database, context: Context): string | undefined {
  const token = context.req.query('offlineToken');
  if (token === undefined) return undefined;
  const isOpen = database.first(
    'SELECT 1 FROM offline_map_sessions WHERE token_digest = ? AND expires_ms > ?',
    digest(token),
    Date.now(),
  );
  if (!isOpen) throw new Refusal(403, 'This map download has expired. Please start it again.');
  return token;
}

export function registerOfflineMaps(app: App, { database, requireUser }: Core) {
  app.post('/api/mobile/map-style/:id/offline-session', requireUser, (context) =>
    context.json(startOfflineSession(database, context.get('user').id), 201),
  );

  app.post('/api/mobile/offline-map-diagnostics', requireUser, async (context) => {
    const { recoveredAt, logs, breadcrumb } = await readBody(context);
    const report = asJson({ recoveredAt, logs, breadcrumb }, MAX_REPORT_CHARS, 'This report is too long.');
    database.insert('offline_map_reports', { user_id: context.get('user').id, report });
    return context.json({ ok: true }, 201);
  });
}

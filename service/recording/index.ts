import { randomUUID } from 'node:crypto';
import { settingsOf } from '../accounts/settings';
import { ownActivity } from '../activities/store';
import { migrate } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { asJson, asText, isFields, isId, readBody } from '../core/input';
import { recordingTables } from './tables';

const MAX_REPORT_LENGTH = 20_000;

/** Reports are stored unchanged. The service doesn't need to know what the recorder counts. */
const report = (value: unknown) =>
  asJson(isFields(value) ? value : undefined, MAX_REPORT_LENGTH, 'The recording report could not be read.');

export function registerRecording(app: App, { database, requireUser }: Core) {
  migrate(database, 'recording', recordingTables);

  app.get('/api/mobile/recording-diagnostics', requireUser, (context) => {
    const { id } = context.get('user');
    if (!settingsOf(database, id).testsRecording) {
      throw new Refusal(403, 'Recording diagnostics are for approved test accounts.');
    }
    return context.json({
      sessions: database.all(
        `SELECT id, status, started_at AS startedAt, last_heartbeat_at AS lastHeartbeatAt, activity_id AS routeId,
           latest_payload AS latestPayload, summary
         FROM recording_diagnostics WHERE user_id = ? ORDER BY started_at DESC LIMIT 500`,
        id,
      ),
    });
  });

  app.post('/api/mobile/recording-diagnostics', requireUser, async (context) => {
    const userId = context.get('user').id;
    const { action, sessionId, routeId, payload, summary } = await readBody(context);

    if (action === 'start') {
      const id = randomUUID();
      database.insert('recording_diagnostics', { id, user_id: userId, latest_payload: report(payload) });
      return context.json({ sessionId: id }, 201);
    }

    const isOwn = database.first(
      'SELECT 1 FROM recording_diagnostics WHERE id = ? AND user_id = ?',
      asText(sessionId),
      userId,
    );
    if (!isOwn) throw new Refusal(404, 'This recording report could not be found.');

    if (action === 'heartbeat') {
      // Ignores a heartbeat that arrives after the end of the recording.
      database.run(
        `UPDATE recording_diagnostics SET latest_payload = ?, last_heartbeat_at = strftime('%Y-%m-%dT%H:%M:%fZ')
         WHERE id = ? AND status = 'recording'`,
        report(payload),
        asText(sessionId),
      );
    } else if (action === 'finish' || action === 'abort') {
      const isFinish = action === 'finish';
      if (isFinish && !isId(routeId)) throw new Refusal(400, 'The saved activity is missing.');
      // Merges the last payload into the earlier one, because some counts only come with heartbeats, such as
      // why positions were rejected.
      database.run(
        `UPDATE recording_diagnostics
         SET status = ?, activity_id = ?, latest_payload = json_patch(latest_payload, ?), summary = ? WHERE id = ?`,
        isFinish ? 'finished' : 'aborted',
        isFinish ? ownActivity(database, Number(routeId), userId).id : null,
        report(payload),
        report(summary),
        asText(sessionId),
      );
    } else {
      throw new Refusal(400, 'The recording report could not be read.');
    }
    return context.json({});
  });
}

import {
  asObject,
  boundedObjectArray,
  type JsonObject,
  parseJson,
  readNonNegative,
  readTime,
} from '@/lib/api/read';
import { requestAsUser } from '@/lib/session/asUser';
import { formatDate, roundHalfUp } from '@/lib/ui/format';

/** A tester's recording as the service reports it. All fields are kept, because testers copy them all. */
export type RecordingDiagnosticsSession = JsonObject & { id: string };

const MAX_SESSIONS = 500;

const isSession = (entry: JsonObject): entry is RecordingDiagnosticsSession =>
  typeof entry.id === 'string' && entry.id.trim() !== '';

/** Null if the user isn't a tester. */
export async function loadDiagnosticsSessions(
  signal: AbortSignal,
): Promise<RecordingDiagnosticsSession[] | null> {
  const options = { signal, redirectOnUnauthorized: false, throwOnHttpError: false };
  const reply = await requestAsUser('/recording-diagnostics', options);
  if (reply.status === 403) return null;
  if (!reply.ok) throw new Error('Recording diagnostics could not be loaded.');
  return boundedObjectArray(asObject(await reply.json()).sessions, MAX_SESSIONS).filter(isSession);
}

const readJson = (text: unknown): JsonObject => asObject(typeof text === 'string' ? parseJson(text) : null);

/** The texts on a session's card. */
export function describeSession(session: RecordingDiagnosticsSession, now = Date.now()) {
  const { status, startedAt, lastHeartbeatAt, routeId, latestPayload, summary } = session;
  const [last, whole] = [readJson(latestPayload), readJson(summary)];
  const isLive = status === 'recording';
  const heardAt = readTime(lastHeartbeatAt);
  const silentS = heardAt === null ? null : Math.max(0, roundHalfUp((now - heardAt) / 1000));
  const metres = readNonNegative(whole.distanceMetres ?? last.distanceMetres);
  const accepted = String(whole.acceptedPoints ?? last.pointsAccepted ?? 0);
  const rejected = String(whole.rejectedPoints ?? last.pointsRejected ?? 0);
  const reasons = Object.entries(asObject(last.rejections));
  return {
    isLive,
    startedAt: formatDate(startedAt as string, 'DD/MM/YYYY, HH:mm:ss') ?? 'Date unavailable',
    state: isLive
      ? `Last heartbeat ${silentS === null ? 'unknown' : `${silentS}s ago`}`
      : `Activity #${routeId ?? 'unknown'}`,
    figures: `${accepted} accepted · ${rejected} rejected · ${roundHalfUp(metres / 100) / 10} km`,
    rejections: reasons.length
      ? `Rejections: ${reasons.map(([reason, count]) => `${reason} ${count}`).join(', ')}`
      : null,
  };
}

import { apiJson, apiRequest, jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { roundHalfUp } from '@/lib/ui/format';
import { locationStore } from './locationStore';

const HEARTBEAT_INTERVAL_MS = 30_000;

type Payload = Record<string, unknown>;

/** Request options for reports. A failed report must not disturb the recording or sign the user out. */
const options = (body: Payload, token: string) => ({
  ...jsonBody(body),
  token,
  timeoutMs: 10_000,
  redirectOnUnauthorized: false,
});

function send(body: Payload, token: string) {
  apiRequest('/recording-diagnostics', options(body, token)).catch(() => {});
}

/**
 * The recording's totals, sent with its last report. The duration runs from the start until this report. So it includes
 * pauses, and the time that a stopped walk waited to be saved.
 */
interface RecordingDiagnosticsSummary {
  acceptedPoints: number;
  rejectedPoints: number;
  rejections: Record<string, number>;
  distanceMetres: number;
  durationSecs: number;
  backgroundPermissionGranted: boolean | null;
}

const summary = (): RecordingDiagnosticsSummary => ({
  acceptedPoints: locationStore.diagnosticAcceptedPoints,
  rejectedPoints: locationStore.diagnosticRejectedPoints,
  rejections: locationStore.diagnosticRejections,
  distanceMetres: roundHalfUp(locationStore.distanceM),
  durationSecs:
    locationStore.startWallMs === null ? 0 : Math.floor((Date.now() - locationStore.startWallMs) / 1000),
  backgroundPermissionGranted: locationStore.diagnosticBackgroundPermissionGranted,
});

/** Opens a diagnostics session. Without one, the functions below do nothing. */
export async function startRecordingDiagnostics(token: string, payload: Payload): Promise<void> {
  const recording = locationStore.recoverySessionId;
  try {
    const reply = await apiJson('/recording-diagnostics', options({ action: 'start', payload }, token));
    const { sessionId } = asObject(reply);
    // The recording may have ended before the reply came, and another may have begun.
    if (typeof sessionId !== 'string' || locationStore.recoverySessionId !== recording) return;
    locationStore.diagnosticSessionId = sessionId;
    locationStore.diagnosticToken = token;
    locationStore.lastDiagnosticHeartbeatMs = Date.now();
  } catch {}
}

/** A progress report. Times are milliseconds since the epoch. Callers may add fields. */
interface RecordingHeartbeat extends Payload {
  sentAt: number;
  pointsAccepted: number;
  pointsRejected: number;
  rejections: Record<string, number>;
  distanceMetres: number;
  lastFixReceiptMs: number;
  lastFixGpsMs: number | null;
}

/** Called from many places, but sends only one report in thirty seconds. */
export function publishRecordingHeartbeat(extra: Payload = {}): void {
  const { diagnosticSessionId: sessionId, diagnosticToken: token } = locationStore;
  const sentAt = Date.now();
  if (!sessionId || !token) return;
  if (sentAt - locationStore.lastDiagnosticHeartbeatMs < HEARTBEAT_INTERVAL_MS) return;
  locationStore.lastDiagnosticHeartbeatMs = sentAt;
  const payload: RecordingHeartbeat = {
    sentAt,
    pointsAccepted: locationStore.diagnosticAcceptedPoints,
    pointsRejected: locationStore.diagnosticRejectedPoints,
    rejections: locationStore.diagnosticRejections,
    distanceMetres: roundHalfUp(locationStore.distanceM),
    lastFixReceiptMs: locationStore.lastLocationTimeMs,
    lastFixGpsMs: locationStore.points.at(-1)?.time ?? null,
    ...extra,
  };
  send({ action: 'heartbeat', sessionId, payload }, token);
}

export function finishRecordingDiagnostics(routeId: number, payload: Payload = {}): void {
  const { diagnosticSessionId: sessionId, diagnosticToken: token } = locationStore;
  if (sessionId && token) send({ action: 'finish', sessionId, routeId, payload, summary: summary() }, token);
}

export function abortRecordingDiagnostics(payload: Payload = {}): void {
  const { diagnosticSessionId: sessionId, diagnosticToken: token } = locationStore;
  if (sessionId && token) send({ action: 'abort', sessionId, payload, summary: summary() }, token);
}

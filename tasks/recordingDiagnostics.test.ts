import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerRequests } from '@/lib/testing/requests';
import { locationStore, resetStore } from './locationStore';
import {
  abortRecordingDiagnostics,
  finishRecordingDiagnostics,
  publishRecordingHeartbeat,
  startRecordingDiagnostics,
} from './recordingDiagnostics';

const START = Date.UTC(2026, 5, 6, 8);
let reply: unknown;
let requests: ReturnType<typeof answerRequests>;
const sent = () => requests.sent.map(({ body }) => body);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: START });
  requests = answerRequests(() => reply);
  reply = { sessionId: 'diag-1' };
  resetStore();
});

afterEach(() => {
  vi.useRealTimers();
});

it('sends one heartbeat in thirty seconds, whoever offers it', async () => {
  await startRecordingDiagnostics('token', { app: 'ScarrowdenApp' });
  vi.setSystemTime(START + 29_999);
  publishRecordingHeartbeat();
  expect(sent()).toEqual([{ action: 'start', payload: { app: 'ScarrowdenApp' } }]);
  vi.setSystemTime(START + 30_000);
  locationStore.distanceM = 12.5;
  publishRecordingHeartbeat({ heartbeatSource: 'app-runtime' });
  publishRecordingHeartbeat({ lastFixGpsMs: START });
  expect(sent().slice(1)).toMatchObject([
    {
      action: 'heartbeat',
      sessionId: 'diag-1',
      payload: { distanceMetres: 13, lastFixGpsMs: null, heartbeatSource: 'app-runtime' },
    },
  ]);
});

it('stays silent without a session, and ignores one that comes too late', async () => {
  reply = { sessionId: 7 };
  await startRecordingDiagnostics('token', {});
  publishRecordingHeartbeat();
  finishRecordingDiagnostics(12);
  abortRecordingDiagnostics();
  expect(sent()).toHaveLength(1);

  reply = { sessionId: 'diag-1' };
  const late = startRecordingDiagnostics('token', {});
  locationStore.recoverySessionId = 'rec-next';
  await late;
  expect(locationStore.diagnosticSessionId).toBeNull();
});

it('tells the whole length of the recording at its end, pauses included', async () => {
  Object.assign(locationStore, {
    startWallMs: START - 90_500,
    pausedMs: 60_000,
    diagnosticAcceptedPoints: 4,
  });
  await startRecordingDiagnostics('token', {});
  finishRecordingDiagnostics(12, { totalPoints: 4 });
  expect(sent()[1]).toMatchObject({
    ...{ action: 'finish', sessionId: 'diag-1', routeId: 12, payload: { totalPoints: 4 } },
    summary: { durationSecs: 90, acceptedPoints: 4 },
  });
});

import { expect, test } from 'vitest';
import { describeSession } from './diagnosticsSessions';

const NOW = Date.parse('2026-05-09T10:00:00Z');

test("a live recording shows its last heartbeat, a finished one the summary's figures", () => {
  const latestPayload = JSON.stringify({
    pointsAccepted: 50,
    distanceMetres: 940,
    rejections: { accuracy: 3, speed: 1 },
  });
  const live = { id: 'a', status: 'recording', lastHeartbeatAt: '2026-05-09T09:59:17.600Z', latestPayload };
  expect(describeSession(live, NOW)).toMatchObject({
    state: 'Last heartbeat 42s ago',
    figures: '50 accepted · 0 rejected · 0.9 km',
    rejections: 'Rejections: accuracy 3, speed 1',
  });
  const summary = JSON.stringify({ acceptedPoints: 0, distanceMetres: 2000 });
  expect(describeSession({ ...live, status: 'finished', routeId: 7, summary }, NOW)).toMatchObject({
    state: 'Activity #7',
    figures: '0 accepted · 0 rejected · 2 km',
  });
});

test('unreadable reports and dates leave a card that can be read', () => {
  const odd = {
    id: 'a',
    status: 'recording',
    startedAt: 'soon',
    lastHeartbeatAt: null,
    latestPayload: '[1]',
  };
  expect(describeSession(odd, NOW)).toMatchObject({
    startedAt: 'Date unavailable',
    state: 'Last heartbeat unknown',
    rejections: null,
  });
});

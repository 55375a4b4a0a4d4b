import { expect, test } from 'vitest';
import { createTestService } from '../testing';

const path = '/recording-diagnostics';

test('a recording reports from its start to its saved activity, to its own account only', async () => {
  const { send, signIn, signUp } = createTestService();
  const walker = await signIn();
  const other = await signUp('Isla');
  const report = (as: typeof walker, body: object) => send('POST', path, { ...as, body });

  const { sessionId } = (await report(walker, { action: 'start', payload: { platform: 'android' } })).body;
  expect(sessionId).toEqual(expect.any(String));
  const heartbeat = { action: 'heartbeat', sessionId, payload: { pointsAccepted: 12 } };
  expect((await report(walker, heartbeat)).status).toBe(200);
  expect((await report(other, heartbeat)).status).toBe(404);

  const finish = { action: 'finish', sessionId, payload: {}, summary: { acceptedPoints: 12 } };
  expect((await report(walker, { ...finish, routeId: 999 })).status).toBe(404);
  expect((await report(walker, { ...finish, routeId: 1 })).status).toBe(200);
  expect((await report(walker, { action: 'pause', sessionId })).status).toBe(400);
});

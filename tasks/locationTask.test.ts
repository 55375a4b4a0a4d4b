import { beforeEach, expect, it, vi } from 'vitest';
import { openDatabase } from '@/platform/database';
import { deliverFixes, fakeLocation, location } from '@/platform/location.node';
import type { LocationFix } from '@/platform/location.types';
import { secureStore } from '@/platform/secureStore';
import { locationStore, resetStore, setRecordingSessionActive } from './locationStore';
import { LOCATION_TASK_NAME } from './locationTask';
import { createRecordingLedger } from './recordingLedger';
import { flushRecordingCheckpoint, startRecordingRecovery } from './recordingPersistence';

const fix = (second: number): LocationFix => ({
  timestamp: Date.now() + second * 1000,
  coords: { latitude: 54 + second / 10_000, longitude: -3, accuracy: 5 },
});

function start() {
  const recording = { ownerUserId: '42', recoverySessionId: 'rec-a', startWallMs: Date.now() };
  Object.assign(locationStore, recording);
  setRecordingSessionActive(true);
}

beforeEach(async () => {
  resetStore();
  await location.updates.start(LOCATION_TASK_NAME);
});

it('finishes a batch only once it is on disk, even if the recording has yet to be restored', async () => {
  start();
  await flushRecordingCheckpoint();
  resetStore();
  const handled = fakeLocation.tasks.get(LOCATION_TASK_NAME)?.({ fixes: [fix(1), fix(2)] });
  expect(locationStore.points).toEqual([]);
  await secureStore.set('user_id', '42');
  expect(await startRecordingRecovery()).toBe('live');
  // The phone may now close the app.
  await handled;
  const { points } = (await createRecordingLedger(openDatabase).loadLatestRecordingLedger('42')) ?? {};
  expect(points).toHaveLength(2);
  expect(locationStore.points).toEqual(points);
});

it('processes a batch to its end, also when one fix breaks the filter', () => {
  start();
  const onUpdate = vi.fn();
  locationStore.onUpdate = onUpdate;
  const broken = {
    ...fix(3),
    get coords(): never {
      throw new Error('broken');
    },
  };
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  deliverFixes();
  fakeLocation.tasks.get(LOCATION_TASK_NAME)?.({ error: { message: 'No signal' } });
  expect(locationStore.lastLocationTimeMs).toBe(0);

  deliverFixes(fix(1), fix(2), broken, fix(4), fix(5));
  expect(locationStore.points).toHaveLength(4);
  expect(locationStore.debugEvents.filter(({ event }) => event === 'location-error')).toMatchObject([
    { level: 'warn', detail: { message: 'broken', locationIndex: 2 } },
  ]);
  expect(locationStore.lastBackgroundLocationTimeMs).toBe(locationStore.lastLocationTimeMs);
  expect(onUpdate).toHaveBeenCalledTimes(1);
});

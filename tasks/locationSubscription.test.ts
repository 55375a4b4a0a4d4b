import { beforeEach, expect, it, vi } from 'vitest';
import { fakeLocation, location } from '@/platform/location.node';
import {
  backgroundLocationOptions,
  ensureLocationSubscription,
  hasRecordingAccuracy,
  stopLocationSubscriptionAndVerify,
} from './locationSubscription';

const TASK = 'a task';
const options = backgroundLocationOptions('Dog Walk', '#8b5cf6');
const waitFn = vi.fn(async () => {});

beforeEach(async () => {
  waitFn.mockClear();
  fakeLocation.stuck = false;
  fakeLocation.started.clear();
  await location.updates.start(TASK);
});

it('leaves a running subscription alone unless told to restart it, and never stops it for that', async () => {
  const stop = vi.spyOn(location.updates, 'stop');
  const ensure = (force?: boolean) => ensureLocationSubscription(location.updates, TASK, options, force);
  expect(await ensure()).toBe('already-running');
  expect(await ensure(true)).toBe('restarted');
  expect(stop).not.toHaveBeenCalled();
  fakeLocation.started.clear();
  expect(await ensure()).toBe('started');
});

it('gives up on updates that stay started after three stops', async () => {
  fakeLocation.stuck = true;
  const stop = vi.spyOn(location.updates, 'stop');
  expect(await stopLocationSubscriptionAndVerify(location.updates, TASK, { waitFn })).toBe(false);
  expect([stop.mock.calls.length, waitFn.mock.calls.length]).toEqual([3, 2]);
});

it('records with an exact position only', () => {
  const permission = { granted: true, canAskAgain: true };
  const answers = [undefined, 'fine', 'coarse'] as const;
  expect(answers.map((accuracy) => hasRecordingAccuracy({ ...permission, accuracy }))).toEqual([
    true,
    true,
    false,
  ]);
  expect(hasRecordingAccuracy({ ...permission, granted: false })).toBe(false);
});

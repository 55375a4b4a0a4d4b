import { beforeEach, expect, it } from 'vitest';
import { secureStore } from '@/platform/secureStore';
import {
  hasSeenAccountTour,
  markAccountTourPending,
  markAccountTourSeen,
  takeAccountTourPending,
} from './tour';

const signInAs = (userId: string) => secureStore.set('user_id', userId);
let users = 0;
beforeEach(() => signInAs(`user-${++users}`));

it('remembers for each account whether it has seen the tour', async () => {
  expect(await hasSeenAccountTour()).toBe(false);
  await markAccountTourSeen();
  expect(await hasSeenAccountTour()).toBe(true);
  await signInAs('another');
  expect(await hasSeenAccountTour()).toBe(false);
});

it('gives the mark of an earlier version to the first account that asks', async () => {
  await secureStore.set('tour_seen', '1');
  expect(await hasSeenAccountTour()).toBe(true);
  expect(await hasSeenAccountTour()).toBe(true);
  await signInAs('the second account');
  expect(await hasSeenAccountTour()).toBe(false);
});

it('shows the tour to a new account once', async () => {
  await markAccountTourPending();
  expect([await takeAccountTourPending(), await takeAccountTourPending()]).toEqual([true, false]);
});

it('knows nothing when signed out', async () => {
  await secureStore.remove('user_id');
  await secureStore.set('pending_tour', '1');
  await markAccountTourSeen();
  expect([await hasSeenAccountTour(), await takeAccountTourPending()]).toEqual([false, false]);
  expect(await secureStore.get('tour_seen')).toBeNull();
});

import { beforeEach, expect, it, vi } from 'vitest';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import {
  appendRecordingDebugEvent,
  computeElapsed,
  locationStore,
  resetAccountScopedStore,
  resetStore,
  setRecordingSessionActive,
  subscribeRecordingSession,
} from './locationStore';

const route: PlannedRoute = { name: 'Loop', distanceM: 0, line: [], waypoints: [], source: 'planned-route' };

beforeEach(resetAccountScopedStore);

it('keeps a route that was handed over through the reset of a start, but not through a change of account', () => {
  const handOff = { plannedRoute: route, plannedRouteDistM: 0, activityLabel: 'Hiking' };
  Object.assign(locationStore, handOff, { distanceM: 7 });
  resetStore();
  expect(locationStore).toMatchObject({ ...handOff, distanceM: 0 });
  resetAccountScopedStore();
  expect(locationStore).toMatchObject({ plannedRoute: null, plannedRouteDistM: null, activityLabel: null });
});

it('stops the clock during a pause, and never runs it below zero', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000 });
  expect(computeElapsed()).toBe(0);
  Object.assign(locationStore, { startWallMs: 900_000, pausedMs: 10_000, pauseStartMs: 990_000 });
  expect(computeElapsed()).toBe(80);
  vi.setSystemTime(2_000_000);
  expect(computeElapsed()).toBe(80);
  locationStore.pauseStartMs = null;
  vi.setSystemTime(800_000);
  expect(computeElapsed()).toBe(0);
  vi.useRealTimers();
});

it('tells each listener once of a change, and of every reset', () => {
  const listener = vi.fn();
  subscribeRecordingSession(listener);
  const end = subscribeRecordingSession(listener);
  setRecordingSessionActive(false);
  setRecordingSessionActive(true);
  resetStore();
  resetStore();
  end();
  setRecordingSessionActive(true);
  expect(listener.mock.calls).toEqual([[true], [false], [false]]);
});

it('keeps the newest three hundred debug events', () => {
  for (let count = 0; count <= 300; count++)
    appendRecordingDebugEvent(`${count}`, '', 'info', { no: undefined });
  expect(locationStore.debugEvents).toHaveLength(300);
  expect(locationStore.debugEvents[0]).toMatchObject({ event: '1', detail: {} });
});

import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { activityAdded } from '@/lib/changes/activityEdits';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { setAppState } from '@/platform/appState.node';
import { shownDialogs } from '@/platform/dialog.node';
import { secureStore } from '@/platform/secureStore';
import { createImportPoller } from './importPoller';
import { wakeImportProgress } from './progressWake';

interface Job {
  id: number;
  status: string;
  doneCount: number;
  totalCount: number;
}

/** The jobs of the fake service. Each "process" request imports one more activity. */
let jobs: Job[];
let requests: string[];
let isOnline: boolean;
/** Runs when the service has made its answer, before the answer arrives. */
let onTheWay: () => unknown;
let poller: ReturnType<typeof createImportPoller>;
let stop: () => void;

function answer(method: string, id: number) {
  const job = jobs.find((each) => each.id === id);
  if (!job) return { jobs };
  if (method === 'PATCH') jobs = jobs.filter((each) => each !== job);
  else job.status = ++job.doneCount === job.totalCount ? 'done' : 'running';
  return { job };
}

beforeEach(async () => {
  vi.useFakeTimers();
  answerRequests(async ({ method, path: whole }) => {
    const path = whole.slice('/api/import-jobs'.length);
    requests.push(`${method} ${path}`.trim());
    if (!isOnline) noConnection();
    const reply = structuredClone(answer(method, Number(path.split('/')[1])));
    await onTheWay();
    return reply;
  });
  await secureStore.set('api_token', 'ann');
  jobs = [{ id: 1, status: 'pending', doneCount: 0, totalCount: 2 }];
  requests = [];
  isOnline = true;
  onTheWay = () => {};
  shownDialogs.length = 0;
  poller = createImportPoller();
  stop = () => {};
});
afterEach(() => {
  stop();
  setAppState('active');
  vi.useRealTimers();
});

/** Advances the clock, and returns the requests that were sent meanwhile. */
async function after(ms: number) {
  requests = [];
  await vi.advanceTimersByTimeAsync(ms);
  return requests;
}
const start = () => {
  stop = poller.follow();
  return after(0);
};
const state = () => poller.state.getState();
const counts = () => state().jobs.map(({ status, doneCount }) => `${status} ${doneCount}`);

it('drives a job to its end, then rests until it is woken', async () => {
  expect(await start()).toEqual(['GET', 'POST /1/process']);
  expect(counts()).toEqual(['running 1']);
  expect(await after(2999)).toEqual([]);
  expect(await after(1)).toEqual(['GET', 'POST /1/process']);
  expect(counts()).toEqual(['done 2']);
  expect(await after(600_000)).toEqual(['GET']);
  wakeImportProgress();
  expect(await after(0)).toEqual(['GET']);
});

it('says once that there are new activities, when the import is over', async () => {
  const hear = vi.fn();
  const unsubscribe = activityAdded.subscribe(hear);
  await start();
  expect(hear).not.toHaveBeenCalled();
  await after(600_000);
  expect(hear).toHaveBeenCalledOnce();
  unsubscribe();
});

it('asks for nothing when signed out', async () => {
  await secureStore.remove('api_token');
  expect(await start()).toEqual([]);
  expect(await after(600_000)).toEqual([]);
});

it('asks for nothing in the background, and at once on the return', async () => {
  await start();
  setAppState('background');
  wakeImportProgress();
  expect(await after(600_000)).toEqual([]);
  setAppState('active');
  expect(await after(0)).toEqual(['GET', 'POST /1/process']);
});

it('keeps what it had without a connection, and a successful retry goes on at the usual pace', async () => {
  await start();
  isOnline = false;
  await after(3000);
  expect(state()).toMatchObject({ isInterrupted: true, jobs: [{ doneCount: 1 }] });
  expect(await after(59_999)).toEqual([]);
  expect(await after(1)).toEqual(['GET']);
  isOnline = true;
  jobs[0]!.totalCount = 9;
  void poller.runAndSchedule();
  await after(0);
  expect(state().isInterrupted).toBe(false);
  expect(await after(3000)).toEqual(['GET', 'POST /1/process']);
});

it('finds an import that began while the list was on its way', async () => {
  jobs = [];
  onTheWay = () => {
    onTheWay = () => {};
    jobs = [{ id: 2, status: 'pending', doneCount: 0, totalCount: 1 }];
    wakeImportProgress();
  };
  expect(await start()).toEqual(['GET', 'GET', 'POST /2/process']);
});

it('shows nothing of the account before', async () => {
  onTheWay = () => secureStore.set('api_token', 'ben');
  await start();
  expect(state().jobs).toEqual([]);
});

it('dismisses a job once, and a list from before does not bring it back', async () => {
  await start();
  const [job] = state().jobs;
  const stale = [...jobs];
  void poller.dismiss(job!);
  void poller.dismiss(job!);
  expect(state().dismissing).toEqual(['1']);
  expect(await after(0)).toEqual(['PATCH /1']);
  jobs = stale;
  await after(3000);
  expect(state()).toMatchObject({ jobs: [], dismissing: [] });
});

it('tells when a job could not be dismissed, and keeps it', async () => {
  await start();
  isOnline = false;
  await poller.dismiss(state().jobs[0]!);
  expect(shownDialogs).toEqual(['Could not dismiss import: Check your connection and try again.']);
  expect(state()).toMatchObject({ jobs: [{ id: '1' }], dismissing: [] });
});

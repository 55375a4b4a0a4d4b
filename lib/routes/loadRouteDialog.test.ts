import { beforeEach, expect, it, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { shownDialogs as told } from '@/platform/dialog.node';
import { setOnline } from '@/platform/network.node';
import { secureStore } from '@/platform/secureStore';
import { normalisePlannedRouteLibrary } from './libraryRoutes';
import { loadRouteDialog } from './loadRouteDialog';
import { plannerState } from './plannerState';

const line = [
  [-3.1, 54.5],
  [-3.2, 54.6],
];

const shown = () => loadRouteDialog.state.getState();

async function signIn(user: string) {
  await secureStore.set('api_token', user);
  await secureStore.set('user_id', user);
  forgetAccount();
}

beforeEach(() => setOnline(true));

it('opens the phone’s copy when nothing fresh is to be had, or says why it can’t', async () => {
  await signIn('choice-ann');
  answerRequests(() => noConnection());
  await loadRouteDialog.openLibrary();
  expect(shown()).toMatchObject({
    openDialog: 'chooser',
    error: expect.stringContaining('Could not connect'),
  });

  answerRequests(() => ({ plannedRoutes: [{ id: 1, name: 'Plan', mapPoints: line }] }));
  await loadRouteDialog.openLibrary();
  expect(shown()).toMatchObject({ openDialog: 'library', notice: null });
  answerRequests(() => noConnection());
  await vi.waitFor(async () => {
    await loadRouteDialog.openLibrary();
    expect(shown()).toMatchObject({
      openDialog: 'library',
      routes: { plannedRoutes: [{ name: 'Plan' }] },
      notice: 'Could not refresh · showing routes saved on this device',
    });
  });
  // The list has begun to arrive, but the connection is slow.
  answerRequests(() => new Response(new ReadableStream()));
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const opening = loadRouteDialog.openLibrary();
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  await opening;
  expect(shown()).toMatchObject({ openDialog: 'library', routes: { plannedRoutes: [{ name: 'Plan' }] } });
  setOnline(false);
  await loadRouteDialog.openLibrary();
  expect(shown().notice).toBe('Offline routes saved on this device');
});

it('asks for the line that the list lacks, and has it without signal from then on', async () => {
  await signIn('choice-dan');
  const [plan, bare] = normalisePlannedRouteLibrary([
    { id: 5, name: 'Plan' },
    { id: 6, name: 'Bare' },
  ]);
  answerRequests(({ path }) => {
    if (path === '/activity/5') return 500;
    return path === '/activity/5/gpx-stats' ? { gpx: { mapPoints: line } } : {};
  });
  const nameOnMap = () => plannerState.getState().routeName;
  await loadRouteDialog.handleRouteLibrarySelection(plan!);
  expect(nameOnMap()).toBe('Plan');
  await loadRouteDialog.handleRouteLibrarySelection(bare!);
  expect(told.splice(0)).toEqual([
    expect.stringContaining('This planned route does not contain route data.'),
  ]);

  plannerState.setState({ routeName: 'Another' });
  setOnline(false);
  await loadRouteDialog.handleRouteLibrarySelection(bare!);
  expect(told.splice(0)).toEqual([expect.stringContaining('Route not saved offline')]);
  await loadRouteDialog.handleRouteLibrarySelection(plan!);
  expect(nameOnMap()).toBe('Plan');

  // The line has begun to arrive, but the connection is slow.
  plannerState.setState({ routeName: 'Another' });
  setOnline(true);
  answerRequests(() => new Response(new ReadableStream()));
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const opening = loadRouteDialog.handleRouteLibrarySelection(plan!);
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  await opening;
  expect(nameOnMap()).toBe('Plan');
});

it('opens nothing for the next account', async () => {
  await signIn('choice-bea');
  let fail = () => {};
  const { sent } = answerRequests(
    () =>
      new Promise((_, reject) => {
        fail = () => reject(new TypeError('Failed to fetch'));
      }),
  );
  const asked = loadRouteDialog.openLibrary();
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  await signIn('choice-cat');
  fail();
  await asked;
  expect(shown()).toMatchObject({ openDialog: null, error: null, isLoading: false });
});

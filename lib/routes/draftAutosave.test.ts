import { beforeEach, expect, it, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { setOnline } from '@/platform/network.node';
import { secureStore } from '@/platform/secureStore';
import { routeDraft } from './draftAutosave';
import { readRoutePlannerDraft, writeRoutePlannerDraft } from './plannerDraft';
import { isRouteReady, plannerState } from './plannerState';
import { routePlanner } from './routePlanner';

const START = { name: 'Start', lng: -3.17, lat: 54.57 };
const TOP = { name: 'Top', lng: -3.17, lat: 54.56 };
const FINISH = { name: 'Finish', lng: -3.18, lat: 54.55 };

const plan = () => plannerState.getState();
const stored = async () => (await readRoutePlannerDraft())?.waypoints.map(({ name }) => name);
const settled = () => vi.waitFor(() => expect(plan().isRouting).toBe(false));
const saved = async (names: string[] | undefined) =>
  vi.waitFor(async () => expect(await stored()).toEqual(names), { timeout: 2000 });

/** Simulates a restart: the app is killed, and the same user opens the map again. */
async function restart() {
  await new Promise((resolve) => setTimeout(resolve, 50));
  forgetAccount();
  await routeDraft.restoreRoutePlannerDraftOnMap();
}

const answerDirections = ({ path, body }: { path: string; body: unknown }) =>
  path === '/route-directions'
    ? { routes: [{ geometry: { coordinates: (body as { coordinates: unknown }).coordinates } }] }
    : 500;

let users = 0;

beforeEach(async () => {
  setOnline(true);
  const user = `planner-${++users}`;
  await secureStore.set('api_token', user);
  await secureStore.set('user_id', user);
  forgetAccount();
  answerRequests(answerDirections);
});

it('brings a plan back after the app was killed, and forgets it once it is cleared', async () => {
  routePlanner.appendRouteWaypoint(START);
  routePlanner.appendRouteWaypoint(TOP);
  await settled();
  const { line } = plan().route;
  await saved(['Start', 'Top']);
  await restart();
  expect(plan()).toMatchObject({ waypoints: [START, TOP], planningActive: false, route: { line } });
  expect(isRouteReady(plan())).toBe(true);
  expect(routeDraft.state.getState().draftReadyNotice).toBe(true);

  await routePlanner.toggleNextLegMode();
  routePlanner.appendRouteWaypoint(FINISH);
  await settled();
  await saved(['Start', 'Top', 'Finish']);
  const { directLines } = plan().route;
  expect(directLines).toHaveLength(1);
  await writeRoutePlannerDraft({ ...(await readRoutePlannerDraft())!, directRouteGeoJSON: null });
  await restart();
  expect(plan().route.directLines).toEqual(directLines);
  routePlanner.clearPlannedRoute();
  await saved(undefined);
});

it('calculates the line of a restored plan if the app was closed before it arrived', async () => {
  routePlanner.appendRouteWaypoint(START);
  routePlanner.appendRouteWaypoint(TOP);
  await settled();
  answerRequests(({ path }) => (path === '/route-directions' ? new Promise(() => {}) : 500));
  routePlanner.appendRouteWaypoint(FINISH);
  await saved(['Start', 'Top', 'Finish']);

  setOnline(false);
  await restart();
  expect(plan().route.line.at(-1)).toEqual([TOP.lng, TOP.lat]);
  expect(isRouteReady(plan())).toBe(false);
  answerRequests(answerDirections);
  setOnline(true);
  await settled();
  expect(plan().route.line.at(-1)).toEqual([FINISH.lng, FINISH.lat]);
  expect(isRouteReady(plan())).toBe(true);
});

it('brings back an imported track with a gap and as many points as a route can have', async () => {
  const coordinates = Array.from({ length: 20_000 }, (_, i): [number, number] => [-3.17, 54.4 + i / 1e5]);
  coordinates[19_999]![1] += 0.002;
  const trace = { coordinates, elevations: null, largestSegmentGapMetres: 0 };
  routePlanner.loadGpxRoute([START, FINISH], 'Long day', trace);
  await saved(['Start', 'Finish']);
  await restart();
  expect(plan().route.line.at(-1)).toEqual(coordinates.at(-1));
});

it('keeps a plan usable offline if the app was closed while its path preference was changing', async () => {
  routePlanner.appendRouteWaypoint(START);
  routePlanner.appendRouteWaypoint(TOP);
  await settled();
  answerRequests(() => new Promise(() => {}));
  routePlanner.setRoutePriority('shortest');
  await vi.waitFor(
    async () => expect(await readRoutePlannerDraft()).toMatchObject({ routePriority: 'shortest' }),
    { timeout: 2000 },
  );
  setOnline(false);
  await restart();
  await settled();
  expect(isRouteReady(plan())).toBe(true);
});

it('keeps the older plan while another route is only looked at, also when that fails', async () => {
  const draft = { waypoints: [{ ...START, id: 'a' }], savedAt: Date.now() };
  await writeRoutePlannerDraft(draft);
  answerRequests(() => noConnection());
  expect(await routePlanner.loadRouteFromActivity('7')).toBe(false);

  const line = [START, TOP, FINISH].map(({ lng, lat }) => [lng, lat]);
  answerRequests(({ path }) => (path === '/activity/7' ? { activity: { mapPoints: line } } : 500));
  expect(await routePlanner.loadRouteFromActivity('7')).toBe(true);
  routePlanner.clearPlannedRoute();
  await new Promise((resolve) => setTimeout(resolve, 800));
  expect(await stored()).toEqual(['Start']);
  await routeDraft.restoreRoutePlannerDraftOnMap();
  expect(plan().waypoints).toMatchObject([START]);
});

it('undo brings the user’s own plan back after a restart, even if another route has replaced it', async () => {
  await routeDraft.restoreRoutePlannerDraftOnMap();
  routePlanner.appendRouteWaypoint(START);
  const line = [START, TOP, FINISH].map(({ lng, lat }) => [lng, lat]);
  answerRequests(({ path }) => (path === '/activity/7' ? { activity: { mapPoints: line } } : 500));
  await routePlanner.loadRouteFromActivity('7');
  routePlanner.renameRouteWaypoint(0, 'Gate');
  await saved(['Gate', 'End']);
  await restart();
  expect(plan().route.loadedTraceMode).toBe(true);
  routePlanner.undoRouteEdit();
  expect(plan().waypoints).toMatchObject([START]);

  routePlanner.undoRouteEdit();
  routePlanner.clearPlannedRoute();
  await saved(undefined);
});

it('leaves nothing of a plan that was undone', async () => {
  await routeDraft.restoreRoutePlannerDraftOnMap();
  routePlanner.appendRouteWaypoint(START);
  await saved(['Start']);
  routePlanner.undoRouteEdit();
  await saved(undefined);
});

it('deletes a draft that is more than a week old', async () => {
  const eightDaysAgo = Date.now() - 8 * 24 * 60 * 60 * 1000;
  await writeRoutePlannerDraft({ waypoints: [{ ...START, id: 'a' }], savedAt: eightDaysAgo });
  await routeDraft.restoreRoutePlannerDraftOnMap();
  expect(plan().waypoints).toEqual([]);
  expect(await stored()).toBeUndefined();
});

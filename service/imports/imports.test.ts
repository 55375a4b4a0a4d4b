import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { changeSettings } from '../accounts/settings';
import { openDatabase } from '../core/database';
import { createTestService } from '../testing';
import { addImportJob } from './store';
import { walksToImport } from './testing';

function start() {
  const folder = mkdtempSync(join(tmpdir(), 'imports-'));
  const path = join(folder, 'service.sqlite');
  const service = createTestService({ database: path });
  const database = openDatabase(path);
  onTestFinished(() => {
    database.close();
    service.app.close();
    rmSync(folder, { recursive: true });
  });
  return { ...service, database };
}

test('an import goes on each time it is asked to, until its activities are all there', async () => {
  const { send, signUp, database } = start();
  const walker = await signUp('Isla');
  expect((await send('GET', '/api/import-jobs', walker)).body).toEqual({ jobs: [] });

  const id = addImportJob(database, walker.user.id, 'strava', walksToImport(walker.user.id, 7));
  const process = async () => (await send('POST', `/api/import-jobs/${id}/process`, walker)).body.job;
  expect(await process()).toMatchObject({ status: 'running', totalCount: 7, doneCount: 5, resultIds: null });
  const done = await process();
  expect(done).toMatchObject({ status: 'done', doneCount: 7, successCount: 7 });
  expect(await process()).toEqual(done);
  const [firstId] = JSON.parse(done.resultIds);
  expect((await send('GET', `/activity/${firstId}`, walker)).body.name).toBe('Walk 1');
});

test('a dismissed import still brings all its activities', async () => {
  const { send, signUp, database } = start();
  const walker = await signUp('Isla');
  const id = addImportJob(database, walker.user.id, 'strava', walksToImport(walker.user.id, 7));
  const dismiss = (status: string) =>
    send('PATCH', `/api/import-jobs/${id}`, { ...walker, body: { status } });
  expect((await dismiss('done')).status).toBe(400);
  expect((await dismiss('dismissed')).body.job).toMatchObject({ status: 'dismissed', successCount: 7 });
  expect((await send('GET', '/api/import-jobs', walker)).body).toEqual({ jobs: [] });
});

test('nobody sees or touches the imports of others', async () => {
  const { send, signIn, signUp, database } = start();
  const walker = await signUp('Isla');
  const other = await signIn();
  const id = addImportJob(database, walker.user.id, 'strava', walksToImport(walker.user.id, 1));
  expect((await send('GET', '/api/import-jobs')).status).toBe(401);
  expect((await send('GET', '/api/import-jobs', other)).body).toEqual({ jobs: [] });
  expect((await send('POST', `/api/import-jobs/${id}/process`, other)).status).toBe(404);
  const body = { status: 'dismissed' };
  expect((await send('PATCH', `/api/import-jobs/${id}`, { ...other, body })).status).toBe(404);
});

/** A user with one walk on Strava from today, recorded by as many devices as there are ids. */
async function withStrava(ids = [7]) {
  const { send, signUp, database } = start();
  const walker = await signUp('Isla');
  const { track } = walksToImport(walker.user.id, 1)[0]!;
  changeSettings(database, walker.user.id, { stravaConnected: true });
  for (const id of ids) {
    const row = { id, name: 'Round', sport_type: 'Hike', start_time: new Date().toISOString() };
    database.insert('strava_activities', { ...row, user_id: walker.user.id, points: JSON.stringify(track) });
  }
  const take = async (path: string, body: object) => (await send('POST', path, { ...walker, body })).body;
  return { send, walker, take };
}

test('a walk that two imports are to bring comes once', async () => {
  const { take } = await withStrava();
  const begin = async () => (await take('/api/import-jobs', { type: 'strava', activityIds: [7] })).job.id;
  const jobs = [await begin(), await begin()];
  expect(await take('/strava/sync', {})).toMatchObject({ imported: 0 });
  const counts = [];
  for (const id of jobs) counts.push((await take(`/api/import-jobs/${id}/process`, {})).job.successCount);
  expect(counts).toEqual([1, 0]);
});

test('a walk that Strava has from two devices comes once', async () => {
  const synced = await withStrava([7, 8]);
  expect(await synced.take('/strava/sync', {})).toMatchObject({ imported: 1 });
  const { take } = await withStrava([7, 8]);
  const { job } = await take('/api/import-jobs', { type: 'strava', activityIds: [7, 8] });
  expect((await take(`/api/import-jobs/${job.id}/process`, {})).job.successCount).toBe(1);
});

test('a walk stays until the one has come that takes its place', async () => {
  const { send, walker, take } = await withStrava();
  const { id } = (await take('/strava/import', { stravaActivityId: 7 })).route;
  const walks = async () => (await send('GET', '/account/feed', walker)).body.routes;
  const job = { type: 'strava', activityIds: [7], force: true };
  const [first, second] = [await take('/api/import-jobs', job), await take('/api/import-jobs', job)];
  expect(await walks()).toMatchObject([{ id }]);
  for (const { job } of [second, first]) await take(`/api/import-jobs/${job.id}/process`, {});
  const [now, ...others] = await walks();
  expect([now.id === id, others]).toEqual([false, []]);
});

test('what was thrown away is brought back by hand only', async () => {
  const { take } = await withStrava();
  const { importedActivities } = await take('/strava/sync', {});
  const { id } = importedActivities[0];
  await take('/activity/batch-delete', { ids: [id] });
  expect(await take('/strava/sync', {})).toMatchObject({ imported: 0 });
  await take(`/activity/${id}/permanent-delete`, {});
  expect(await take('/strava/sync', {})).toMatchObject({ imported: 0 });
  expect(await take('/strava/import', { stravaActivityId: 7 })).toMatchObject({ success: true });
});

test('a walk that is imported again keeps its privacy settings', async () => {
  const { send, walker, take } = await withStrava();
  const { id } = (await take('/strava/import', { stravaActivityId: 7 })).route;
  const kept = { isPrivate: true, visibilitySettings: { map: false } };
  await send('PATCH', `/activity/${id}`, { ...walker, body: kept });
  const again = (await take('/strava/import', { stravaActivityId: 7, force: true })).route.id;
  expect((await send('GET', `/activity/${again}`, walker)).body).toMatchObject(kept);
  const { job } = await take('/api/import-jobs', { type: 'strava', activityIds: [7], force: true });
  const { resultIds } = (await take(`/api/import-jobs/${job.id}/process`, {})).job;
  expect((await send('GET', `/activity/${JSON.parse(resultIds)[0]}`, walker)).body).toMatchObject(kept);
});

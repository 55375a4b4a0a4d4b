import { beforeEach, expect, test } from 'vitest';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { secureStore } from '@/platform/secureStore';
import { createImportRun } from './importRun';
import type { StravaActivity } from './strava';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
  await secureStore.set('user_id', '1');
  shownDialogs.length = 0;
  dialogAnswers.length = 0;
});

const activity = (id: number, alreadyImported = false) =>
  ({ id: String(id), alreadyImported }) as StravaActivity;

/** A service that already has a recording of activity 2. */
function service() {
  return answerRequests(({ path, body }) => {
    if (path !== '/strava/import') return {};
    const { stravaActivityId: id, force } = body as { stravaActivityId: number; force: boolean };
    if (id === 2 && !force) return { success: false, duplicate: true };
    return { success: true, route: { id: 100 + id, name: `Walk ${id}`, startTime: '2026-05-02T09:30:00Z' } };
  });
}

const imports = (sent: ReturnType<typeof service>['sent']) =>
  sent.map(({ body }) => Object.values(body as object));

test('a recording that is there already is replaced only once it is chosen again, after a question', async () => {
  const { sent } = service();
  const run = createImportRun();
  await run.runBulkImport([activity(1), activity(2), activity(3)]);
  expect(run.store.getState()).toMatchObject({
    states: { 1: 'done', 2: 'duplicate', 3: 'done' },
    queue: [{ id: 101 }, { id: 103 }],
  });
  expect(shownDialogs).toEqual([]);

  expect(await run.runBulkImport([activity(2)])).toBe('cancelled');
  dialogAnswers.push('yes');
  await run.runBulkImport([activity(2)]);
  expect(imports(sent)).toEqual([
    [1, false],
    [2, false],
    [3, false],
    [2, true],
  ]);
});

test('an activity that has come over counts as imported at the next try, though no answer arrived', async () => {
  const { sent } = answerRequests(({ headers }) => {
    const [first] = sent;
    if (sent.length <= 2) return noConnection();
    return headers.get('Idempotency-Key') === first!.headers.get('Idempotency-Key')
      ? { success: true, route: { id: 101, name: 'Walk', startTime: '2026-05-02T09:30:00Z' } }
      : { success: false, duplicate: true };
  });
  const run = createImportRun();
  await run.runBulkImport([activity(1)]);
  expect(run.store.getState()).toMatchObject({ states: { 1: 'error' }, queue: [] });
  await run.runBulkImport([activity(1)]);
  expect(run.store.getState()).toMatchObject({ states: { 1: 'done' }, queue: [{ id: 101 }] });
});

test('only activities that were imported before are forced, after a question', async () => {
  const { sent } = service();
  const run = createImportRun();
  const chosen = [activity(4, true), activity(1)];
  expect(await run.runBulkImport(chosen)).toBe('cancelled');
  expect(sent).toEqual([]);
  dialogAnswers.push('yes');
  await run.runBulkImport(chosen);
  expect(imports(sent)).toEqual([
    [4, true],
    [1, false],
  ]);
});

test('many go to the service at once, those to replace apart from the others', async () => {
  const { sent } = service();
  dialogAnswers.push('yes');
  const many = Array.from({ length: 11 }, (_, at) => activity(at + 1, at === 0));
  expect(await createImportRun().runBulkImport(many)).toBe('in background');
  expect(sent.map(({ path, body }) => [path, (body as { force: boolean }).force])).toEqual([
    ['/api/import-jobs', false],
    ['/api/import-jobs', true],
  ]);
});

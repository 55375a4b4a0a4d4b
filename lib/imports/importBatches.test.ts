import { expect, test } from 'vitest';
import { loadImportedActivityRows, normaliseImportBatches, normaliseImportJob } from './importBatches';
import { readImportLink } from './importResults';

const idsTo = (count: number) => Array.from({ length: count }, (_, at) => at + 1);
const told = (type: string, metadata: unknown) =>
  normaliseImportBatches([
    { id: 7, type, metadata: typeof metadata === 'string' ? metadata : JSON.stringify(metadata) },
  ]);

test.each([
  ['import_complete', { routeIds: [3, '3', 4], source: 'gpx' }, { routeIds: [3, 4], source: 'GPX' }],
  ['import_complete', { routeIds: idsTo(5000), source: 'GPX' }, { source: 'Strava' }],
  ['import_complete', { routeIds: idsTo(5001) }, undefined],
  ['activity_complete', { routeIds: [3] }, undefined],
  ['activity_complete', { routeIds: [3, 4] }, { id: '7' }],
  ['activity_like', { routeIds: [3, 4] }, undefined],
  ['import_complete', 'no json', undefined],
])('%s about %j', (type, metadata, batch) => {
  const [found] = told(type, metadata);
  if (batch) expect(found).toMatchObject(batch);
  else expect(found).toBeUndefined();
});

test('a job counts once it is over and has brought something, also with a number for its id', () => {
  const job = { id: 5, status: 'done', resultIds: '[1,2]', completedAt: '2024-05-01T10:00:00+01:00' };
  const batch = { id: '5', routeIds: [1, 2], source: 'GPX', createdAt: '2024-05-01T09:00:00.000Z' };
  expect(normaliseImportJob(job)).toEqual(batch);
  for (const change of [{ status: 'running' }, { resultIds: [1, 2] }, { resultIds: '[]' }, { id: 'a b' }]) {
    expect(normaliseImportJob({ ...job, ...change })).toBeNull();
  }
});

test('rows keep the order of the activities, at most three requests at a time', async () => {
  let running = 0;
  let max = 0;
  const reply = async (id: number) => {
    max = Math.max(max, ++running);
    await new Promise((resolve) => setTimeout(resolve, 10 - id));
    running--;
    if (id === 1) return { status: 404 };
    if (id === 2) throw new TypeError('Failed to fetch');
    return { status: 200, body: { activity: { id, isOwner: id !== 4, name: ' Walk ', distance: 1500 } } };
  };
  const rows = await loadImportedActivityRows([5, 4, 3, 2, 1], reply, new AbortController().signal);
  expect(rows.map(({ id, status }) => `${id} ${status}`)).toEqual([
    '5 available',
    '4 failed',
    '3 available',
    '2 failed',
    '1 removed',
  ]);
  expect(rows[0]).toMatchObject({ name: 'Walk', distanceKm: 1.5 });
  expect(max).toBe(3);
});

test.each([
  [undefined, undefined, { kind: 'history' }],
  ['12', undefined, { kind: 'notification', id: '12' }],
  [undefined, 'ab_1', { kind: 'job', id: 'ab_1' }],
  ['007', undefined, { kind: 'invalid' }],
  ['12', 'ab', { kind: 'invalid' }],
  ['12', 'a b', { kind: 'invalid' }],
])('a link with notification %s and job %s is %j', (notification, job, link) =>
  expect(readImportLink(notification, job)).toEqual(link),
);

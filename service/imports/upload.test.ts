import { strToU8, zipSync } from 'fflate';
import { expect, it, onTestFinished, vi } from 'vitest';
import { createTestService } from '../testing';

/** A track point on Catbells, in June 2019. */
const point = (lat: number, minute: number) =>
  `<trkpt lat="${lat}" lon="-3.1713"><ele>${200 + minute * 5}</ele><time>2019-06-01T09:${String(minute).padStart(2, '0')}:00Z</time></trkpt>`;
const GPX = `<gpx><trk><trkseg>${[54.56, 54.564, 54.5681, 54.572].map((lat, at) => point(lat, at * 15)).join('')}</trkseg></trk></gpx>`;

const form = (fields: Record<string, string | File>) => {
  const data = new FormData();
  for (const [name, value] of Object.entries(fields)) data.append(name, value);
  return data;
};
const file = () => new File([GPX], 'Old walk.gpx');

it('a file becomes an activity of its own day with the hills it leads over, and only once', async () => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const upload = (path = '/gpx/upload') => send('POST', path, { token, body: form({ file: file() }) });
  const first = await upload();
  expect(first.body).toMatchObject({
    success: true,
    route: { name: 'Old walk', startTime: '2019-06-01T09:00:00.000Z' },
  });
  const { body } = await send('GET', `/activity/${first.body.route.id}`, { token });
  expect(body.baggedFells).toMatchObject([{ name: 'Catbells' }]);

  const second = await upload();
  expect(second.status).toBe(409);
  expect(second.body).toMatchObject({ duplicate: true, existingRoute: { name: 'Old walk' } });
  expect((await upload('/gpx/upload?force=true')).body.success).toBe(true);
});

it('an archive brings a walk once, however many of its files hold it, and every route without times', async () => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const untimed = GPX.replace(/<time>.*?<.time>/g, '');
  const archive = zipSync({
    '8421337711.gpx': strToU8(GPX),
    'copy.gpx': strToU8(GPX.replace('54.572', '54.5721')),
    'plan.gpx': strToU8(untimed),
    'other plan.gpx': strToU8(untimed.replace('54.572', '54.5721')),
  });
  const activityFile = new File([new Uint8Array(archive)], 'all_my-walks.zip');
  await send('POST', '/gpx/upload', {
    token,
    body: form({ activityFile, name: 'all my walks', date: '2026-05-31' }),
  });
  const { body } = await send('GET', '/account/gpx', { token });
  const names = body.completedRoutes.map(({ name }: { name: string }) => name);
  expect(names.toSorted()).toEqual(['Catbells hike', 'other plan', 'plan']);
});

it('an upload whose answer was lost is one activity, with what its walker has changed since', async () => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const bryn = await signUp('Bryn');
  const untimed = new File([GPX.replace(/<time>.*?<.time>/g, '')], 'Old walk.gpx');
  const upload = (fields: Record<string, string>) =>
    send('POST', '/gpx/upload', {
      token,
      headers: { 'Idempotency-Key': 'form-1' },
      body: form({ activityFile: untimed, name: 'My walk', activityType: 'walking', ...fields }),
    });
  const hill = (name: string) => JSON.stringify([{ name, summited: true }]);
  const first = await upload({ date: '2026-05-31', isPrivate: 'false', taggedFells: hill('Skiddaw') });
  const second = await upload({
    date: '2026-05-30',
    isPrivate: 'true',
    taggedFells: hill('Blencathra'),
    participantIds: JSON.stringify([bryn.user.id]),
  });
  expect(second.body.route.id).toBe(first.body.route.id);
  const { body } = await send('GET', '/account/gpx', { token });
  expect(body.completedRoutes).toMatchObject([
    {
      name: 'My walk',
      isPrivate: true,
      startTime: '2026-05-30T10:00:00.000Z',
      baggedFells: [{ name: 'Catbells' }, { name: 'Blencathra' }],
    },
  ]);
  expect((await send('GET', '/notifications', bryn)).body.notifications).toHaveLength(1);
});

it.each([
  ['31 May', 'does not exist'],
  ['2026-02-31', 'does not exist'],
  [new Date(Date.now() + 2 * 86_400_000).toISOString().slice(0, 10), 'in the future'],
])('no day out was on %s', async (date, refusal) => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const { status, body } = await send('POST', '/journal', { token, body: { body: 'Wind.', date } });
  expect([status, body.error]).toEqual([400, expect.stringContaining(refusal)]);
});

it('a day that has begun abroad has a journal, too', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-07-01T20:00Z') });
  onTestFinished(() => {
    vi.useRealTimers();
  });
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const { status } = await send('POST', '/journal', { token, body: { body: 'Wind.', date: '2026-07-02' } });
  expect(status).toBe(201);
});

it('a journal entry logs the hills that were reached, and asks those who were there', async () => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const bryn = await signUp('Bryn');
  const entry = {
    body: 'Wind from the west.',
    date: '2026-05-31',
    activityType: 'hiking',
    isPrivate: false,
    taggedFells: [
      { id: 1, name: 'Skiddaw', summited: true },
      { id: 2, name: 'Blencathra', summited: false },
    ],
    participantIds: [String(bryn.user.id)],
  };
  const { body } = await send('POST', '/journal', { token, body: entry });
  expect(body).toMatchObject({ success: true, summitedCount: 1 });
  expect((await send('GET', '/fells/bag', { token })).body.baggedSlugs).toEqual(['skiddaw']);
  const news = await send('GET', '/notifications', { token: bryn.token });
  expect(news.body.notifications).toMatchObject([{ type: 'participant_request' }]);
});

it('a journal entry whose answer was lost is one entry, with what its walker has changed since', async () => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const [bryn, carys] = [await signUp('Bryn'), await signUp('Carys')];
  const post = (date: string, hill: string, companion: typeof bryn, place = {}) =>
    send('POST', '/journal', {
      token,
      headers: { 'Idempotency-Key': 'form-1' },
      body: {
        body: 'Wind from the west.',
        date,
        taggedFells: [{ id: 1, name: hill, summited: true }],
        participantIds: [String(companion.user.id)],
        ...place,
      },
    });
  const home = { locationName: 'Home', locationLat: 54.6, locationLng: -3.13 };
  const first = await post('2026-05-31', 'Skiddaw', bryn, home);
  const second = await post('2026-05-30', 'Blencathra', carys);
  expect(second.body.route.id).toBe(first.body.route.id);
  expect((await send('GET', '/fells/bag', { token })).body.baggedSlugs).toEqual(['blencathra']);
  const path = `/activity/${first.body.route.id}`;
  expect((await send('GET', path, { token })).body).toMatchObject({
    name: 'Blencathra hike',
    startTime: expect.stringMatching(/^2026-05-30/),
    locationName: null,
  });
  const { participants } = (await send('GET', `${path}/participants`, { token })).body;
  expect(participants).toMatchObject([{ name: 'Carys' }]);
});

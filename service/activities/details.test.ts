import { expect, test } from 'vitest';
import { catalogueOf } from '../country/hills';
import { readWholeGpx, trackOf } from '../files';
import { createTestService } from '../testing';
import { figuresOf } from './figures';
import { waypointsAlong } from './plans';
import { walk } from './testing';

const point = (at: number, ele: number) =>
  `<trkpt lat="${54.5 + at / 100}" lon="-3.1"><ele>${ele}</ele><time>2026-05-09T1${at}:00:00Z</time>
   <extensions><gpxtpx:hr>${120 + at}</gpxtpx:hr></extensions></trkpt>`;
const GPX = `<?xml version="1.0"?><gpx><trk><trkseg>${point(0, 100)}${point(1, 300)}</trkseg>
  <trkseg>${point(3, 200)}${point(4, 250)}</trkseg></trk></gpx>`;

test('a file of a watch is read with its heights, its heart rate and its gaps', () => {
  const track = trackOf(readWholeGpx(Buffer.from(GPX)), 0);
  expect(track[2]).toMatchObject({ lat: 54.53, ele: 200, hr: 123, segmentBreak: true });
  const { splits, elevation, heartRate } = figuresOf(track, Infinity);
  // For the gap between the two stretches, only the time is known.
  expect(elevation).toMatchObject({ totalAscent: 250, totalDescent: 0, totalDistKm: 2.22 });
  expect(splits.map(({ km, elapsed }) => [km, elapsed])).toEqual([
    [1, '53:58'],
    [2, '3:47:55'],
    [3, '4:00:00'],
  ]);
  expect(heartRate).toMatchObject({ min: 121, max: 124 });
});

test('noise in the heights doesn’t count as climb in any figure', () => {
  const track = Array.from({ length: 3000 }, (_, at) => ({
    lat: 54.5 + at / 100_000,
    lng: -3.1,
    ele: 100 + at / 10 + 1.5 * Math.sin(at),
    time: at * 1000,
  }));
  const { splits, elevation, vam } = figuresOf(track, Infinity);
  const gains = splits.reduce((sum, { elevGain }) => sum + elevGain, 0);
  for (const climb of [gains, elevation!.totalAscent, vam / 1.2])
    expect(Math.abs(climb - 300)).toBeLessThan(10);
});

test('a replaced track changes the figures and the hills of its activity; a file without one changes nothing', async () => {
  const { send, signIn } = createTestService();
  const owner = await signIn();
  const attach = (content: string, id = 1) => {
    const body = new FormData();
    body.append('gpxFile', new File([content], 'walk.gpx'));
    return send('POST', `/activity/${id}/attach-gpx`, { ...owner, body });
  };
  const before = (await send('GET', '/activity/1', owner)).body;
  expect((await attach('<gpx></gpx>')).status).toBe(422);
  expect((await send('GET', '/activity/1', owner)).body).toEqual(before);
  expect((await attach(GPX)).body).toEqual({ success: true, distanceKm: 2.224, ascentM: 250 });
  const after = (await send('GET', '/activity/1', owner)).body;
  expect(after).toMatchObject({ distance: 2224, ascent: 250 });
  expect(after.updatedAt > before.updatedAt).toBe(true);
  // High Tove is on the new track. The owner had added Cat Bells by hand.
  expect(after.summitedFells.map(({ name }: { name: string }) => name)).toEqual(['High Tove', 'Cat Bells']);

  const entry = { body: 'Snow on the tops.', date: '2026-05-09' };
  const { route } = (await send('POST', '/journal', { ...owner, body: entry })).body;
  expect((await attach(GPX, route.id)).body).toMatchObject({ success: true });
});

test('what an owner keeps from others can’t be read from the track either', async () => {
  const { send, signUp } = createTestService();
  const [owner, friend] = [await signUp('Isla'), await signUp('Ewan')];
  const body = new FormData();
  const points = [0, 1, 2, 3, 4].map((at) => point(at, 100 + at * 50)).join('');
  body.append('file', new File([`<gpx><trk><trkseg>${points}</trkseg></trk></gpx>`], 'walk.gpx'));
  const path = `/activity/${(await send('POST', '/gpx/upload', { ...owner, body })).body.route.id}`;
  const asked = async (viewer: typeof owner) => ({
    ...(await send('GET', `${path}/gpx-stats`, viewer)).body,
    hasGpx: (await send('GET', path, viewer)).body.hasGpx,
  });
  const whole = await asked(owner);
  expect(await asked(friend)).toMatchObject({ heartRate: { max: 123 }, splits: [{}, {}, {}], hasGpx: true });

  const details = ['distance', 'ascent', 'duration', 'pace', 'heartRate', 'allowGpxDownload'];
  const visibilitySettings = Object.fromEntries(details.map((detail) => [detail, false]));
  await send('PATCH', path, { ...owner, body: { visibilitySettings } });
  expect(await asked(friend)).toEqual({
    mapPoints: whole.mapPoints.slice(1, -1),
    heartRate: null,
    hrZones: null,
    hasGpx: false,
  });
  expect((await send('GET', `${path}/gpx-download`, friend)).status).toBe(404);
  expect(await asked(owner)).toEqual(whole);
});

test('an activity whose day is put right stands at that day in every list', async () => {
  const { send, signIn } = createTestService();
  const owner = await signIn();
  const startTime = '2017-09-14T09:00:00.000Z';
  await send('PATCH', '/activity/1', { ...owner, body: { startTime } });
  const { completedRoutes } = (await send('GET', '/account/gpx', owner)).body;
  expect(completedRoutes.find(({ id }: { id: number }) => id === 1)).toMatchObject({
    startTime,
    createdAt: startTime,
  });
});

test('people are invited once, and only by the owner', async () => {
  const { send, signIn, signUp } = createTestService();
  const owner = await signIn();
  const friend = await signUp('Ewan');
  const path = '/activity/1/participants';
  const moira = (await send('GET', '/users?q=Moira', owner)).body.users[0];
  const { body } = await send('POST', path, { ...owner, body: { userId: moira.id } });
  expect(body).toMatchObject({ userId: moira.id, status: 'pending' });
  expect((await send('POST', path, { ...owner, body: { userId: moira.id } })).status).toBe(409);
  expect((await send('POST', path, { ...friend, body: { userId: moira.id } })).status).toBe(403);
  expect((await send('DELETE', `/activity/participant/${body.id}`, friend)).status).toBe(403);
  await send('DELETE', `/activity/participant/${body.id}`, owner);
  expect((await send('GET', path, owner)).body.participants).toEqual([]);
});

test('calories go by the weight of the owner, for the owner alone', async () => {
  const { send, signUp } = createTestService();
  const [owner, friend] = [await signUp('Isla'), await signUp('Ewan')];
  const { id } = (await send('POST', '/activity/save', { ...owner, body: { ...walk, isPrivate: false } }))
    .body;
  const calories = async (viewer: typeof owner) =>
    (await send('GET', `/activity/${id}/gpx-stats`, viewer)).body.estimatedCalories;
  // The walk is 1.4 km long and climbs 321 m.
  expect([await calories(owner), await calories(friend)]).toEqual([348, 348]);
  await send('PATCH', '/account/settings', { ...owner, body: { weightKg: 150 } });
  expect([await calories(owner), await calories(friend)]).toEqual([696, 348]);
});

test('the weather is that of the place typed for it, by the clocks of Britain', async () => {
  const { send, signUp } = createTestService();
  const owner = await signUp('Isla');
  const weatherAt = async (place: object) => {
    const body = { body: 'Sat in the sun.', date: '2026-05-09', ...place };
    const { id } = (await send('POST', '/journal', { ...owner, body })).body.route;
    return (await send('GET', `/activity/${id}/weather`, owner)).body;
  };
  const keswick = await weatherAt({ locationName: 'Keswick', locationLat: 54.6, locationLng: -3.13 });
  expect(keswick).toMatchObject({ activityDate: '2026-05-09', hours: [{ time: '11:00' }] });
  const brecon = await weatherAt({ locationName: 'Brecon', locationLat: 51.9, locationLng: -3.4 });
  expect(brecon).not.toEqual(keswick);
  expect(await weatherAt({})).toEqual({ hours: [] });
});

test('another file gives a plan its own stops and time', async () => {
  const { send, signUp } = createTestService();
  const owner = await signUp('Isla');
  const line = [
    [-3.13, 54.6],
    [-3.1, 54.56],
  ];
  const plan = {
    ...{ name: 'Round', description: 'There', activityType: 'Hiking' },
    ...{ distance: 9000, ascent: 900, descent: 900, duration: 20_000 },
    mapPoints: line,
    waypoints: line.map(([lng, lat]) => ({ name: 'Old', lng, lat })),
  };
  const { id } = (await send('POST', '/api/route/save', { ...owner, body: plan })).body;
  const body = new FormData();
  body.append('gpxFile', new File([GPX.replace(/<ele>.*?<.ele>/g, '')], 'walk.gpx'));
  await send('POST', `/activity/${id}/attach-gpx`, { ...owner, body });
  const { waypoints, distance, ascent, duration } = (await send('GET', `/activity/${id}`, owner)).body;
  expect(waypoints.map(({ name }: { name: string }) => name)).toEqual(['Start', 'High Tove', 'Finish']);
  // The time isn't the four hours of the recording. It includes the climb, though the file has no heights.
  expect(ascent).toBeGreaterThan(50);
  expect(duration).toBe(Math.round((distance / 4) * 3.6 + (ascent / 100) * 15 * 60));
});

test('a plan over more hills than the planner has room for still leads to its end', () => {
  const hills = catalogueOf().hills.slice(0, 42);
  const waypoints = waypointsAlong(
    hills.map(({ position }) => position),
    hills,
  );
  expect([waypoints.length, waypoints.at(-1)!.name]).toEqual([30, 'Finish']);
});

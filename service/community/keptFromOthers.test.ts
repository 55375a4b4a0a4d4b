import { expect, test } from 'vitest';
import { client } from '../testing';

const HOME = { lat: 54.600117, lng: -3.130117 };
const START = Date.parse('2026-05-09T08:30:00Z');
const FIGURES = { durationSecs: 7321, distanceMetres: 12_347, ascentMetres: 913.27, descentMetres: 917.31 };
const DETAILS = ['distance', 'ascent', 'duration', 'pace', 'heartRate', 'photos', 'map', 'allowGpxDownload'];
/** Stands in nothing but what Isla keeps to herself. */
const KEPT = /SECRET|isla@|81\.7|54\.60011|7321|12347|913\.27|917\.31|18521/;

/** From the door up the hill, back past the door, up once more and home. */
const mapPoints = Array.from({ length: 81 }, (_, at) => ({
  lat: HOME.lat + (20 - Math.abs((at % 40) - 20)) * 0.0007,
  lng: HOME.lng,
  ele: 100,
  time: START + at * 60_000,
}));

test('no address tells anybody else what a walker keeps to themselves', async () => {
  const { app, send, signUp } = client();
  const [isla, follower, stranger, blocked, companion] = [
    await signUp('Isla'),
    await signUp('Ewan'),
    await signUp('Sorcha'),
    await signUp('Bran'),
    await signUp('Cora'),
  ];
  const ask = async (method: string, path: string, body?: object, by = isla) =>
    (await send(method, path, { ...by, body })).body;
  const save = async (name: string, isPrivate = false): Promise<number> => {
    const walk = { name, isPrivate, ...FIGURES, mapPoints, activityType: 'hiking', generateName: false };
    return (await ask('POST', '/activity/save', { ...walk, matchedFells: isPrivate ? ['SECRET Fell'] : [] }))
      .id;
  };

  const [hidden, alone, binned] = [await save('Evening'), await save('SECRET', true), await save('SECRET')];
  const visibilitySettings = Object.fromEntries(DETAILS.map((detail) => [detail, false]));
  await ask('PATCH', `/activity/${hidden}`, { visibilitySettings });
  await ask('DELETE', `/activity/${binned}`);
  const day = { body: 'SECRET', date: '2026-05-01', taggedFells: [{ name: 'SECRET Top', summited: true }] };
  const journal = (await ask('POST', '/journal', day)).route.id;
  const plan = { name: 'Round', description: 'There and back', activityType: 'Hiking' };
  const planned = (
    await ask('POST', '/api/route/save', {
      ...{ ...plan, distance: 1, ascent: 1, descent: 1, duration: 1 },
      mapPoints: mapPoints.map(({ lat, lng }) => [lng, lat]),
      waypoints: [HOME, HOME],
    })
  ).id;
  await ask('PATCH', `/activity/${planned}`, { isPrivate: false });
  await ask('POST', '/account/privacy-zones', { label: 'SECRET', ...HOME, radiusMetres: 100 });
  await ask('PATCH', '/account/settings', { weightKg: 81.7, gender: 'SECRET' });
  const { id } = await ask('POST', `/activity/${alone}/participants`, { userId: companion.user.id });
  await ask('PATCH', `/activity/participant/${id}`, { action: 'accept' }, companion);
  await ask('DELETE', `/activity/participant/${id}`);
  await ask('POST', '/follow', { targetUserId: isla.user.id }, follower);
  await ask('POST', '/account/blocks', { targetUserId: blocked.user.id });
  const { conversationId } = await ask('POST', '/messages', { targetUserId: follower.user.id });
  await ask('POST', `/messages/${conversationId}`, { content: 'Look!', sharedRouteId: hidden });

  const ids = [isla.user.id, hidden, alone, binned, journal, planned, conversationId];
  const addresses = new Set(
    app.routes
      .filter(({ method, path }) => method === 'GET' && path.startsWith('/api/') && !/:[zc]|fonts/.test(path))
      .flatMap(({ path }) => ids.map((each) => path.replace(/:id(\{.*?\})?/, String(each)))),
  );
  const told: string[] = [];
  for (const viewer of [follower, stranger, blocked, companion, null]) {
    const headers: HeadersInit = viewer ? { Authorization: `Bearer ${viewer.token}` } : {};
    for (const address of addresses) {
      const text = await (await app.request(address, { headers })).text();
      if (KEPT.test(text)) told.push(`${address}: ${KEPT.exec(text)}`);
    }
  }
  expect(told).toEqual([]);
});

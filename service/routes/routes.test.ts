import { expect, it } from 'vitest';
import { createTestService } from '../testing';

const KESWICK = [-3.135, 54.6];
const CATBELLS = [-3.1702, 54.5686];

const service = createTestService();

it('leads along the ways of its own map, with the heights on them', async () => {
  const { token } = await service.signIn();
  const ask = (coordinates: unknown) =>
    service.send('POST', '/route-directions', { token, body: { coordinates, activityType: 'Hiking' } });
  const { body } = await ask([KESWICK, CATBELLS]);
  const [route] = body.routes;
  expect(route.distance).toBeGreaterThan(4000);
  expect(route.distance).toBeLessThan(12_000);
  expect(route.geometry.coordinates.length).toBeGreaterThan(50);
  expect([route.geometry.coordinates[0], route.geometry.coordinates.at(-1)]).toEqual([KESWICK, CATBELLS]);
  expect(Math.max(...route.legs[0].elevation)).toBeGreaterThan(400);
  expect((await ask([KESWICK, [-20, 50]])).status).toBe(422);
  expect((await ask([KESWICK, ['x', 1]])).status).toBe(400);
});

it('makes round walks of about the length that was asked for', async () => {
  const { token } = await service.signIn();
  const start = { lng: KESWICK[0], lat: KESWICK[1], name: 'Keswick' };
  const wish = { start, mode: 'loop', targetDistanceKm: 10, terrainPreference: 'fell' };
  const { body } = await service.send('POST', '/api/route/generate', { token, body: wish });
  expect(body.alternatives.length).toBeGreaterThan(1);
  for (const { distance, geometry } of body.alternatives) {
    expect(Math.abs(distance - 10_000)).toBeLessThan(4000);
    expect(geometry.coordinates[0]).toEqual(geometry.coordinates.at(-1));
  }
});

it('keeps a plan once, however often it is sent, and tells it from a walk', async () => {
  const { token } = await service.signIn();
  const mapPoints = [KESWICK, [-3.15, 54.59], CATBELLS];
  const waypoints = [KESWICK, CATBELLS].map(([lng, lat], i) => ({ id: `${i}`, name: `Stop ${i}`, lng, lat }));
  const figures = { distance: 4000, ascent: 400, descent: 10, duration: 5000 };
  const body = {
    ...figures,
    name: 'To Catbells',
    description: 'Custom Hiking route',
    activityType: 'Trail Running',
    mapPoints,
    waypoints,
    shortestRoute: true,
  };
  const save = () =>
    service.send('POST', '/api/route/save', { token, body, headers: { 'Idempotency-Key': 'one plan' } });
  expect((await save()).status).toBe(201);
  const { id } = (await save()).body;
  const library = (await service.send('GET', '/account/gpx', { token })).body;
  expect(library.plannedRoutes).toMatchObject([
    {
      id,
      name: 'To Catbells',
      completed: false,
      shortestRoute: true,
      activityType: 'trail_running',
      waypoints,
    },
  ]);
  expect(library.plannedRoutes[0].mapPoints).toHaveLength(3);
  expect(library.completedRoutes.every(({ completed }: { completed: boolean }) => completed)).toBe(true);
  expect((await service.send('GET', `/api/routes/${id}/open-info`)).status).toBe(404);
  expect((await service.send('GET', `/api/routes/${id}/transfer?token=guessed`)).status).toBe(404);
});

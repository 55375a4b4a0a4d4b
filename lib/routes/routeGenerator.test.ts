import { beforeEach, expect, it, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { normaliseAutoRouteAlternative } from './generation';
import { isRouteReady, plannerState } from './plannerState';
import { routeGenerator } from './routeGenerator';
import { routeShown } from './showRoute';

const route = {
  id: 'a',
  name: ' Round ',
  reason: '',
  colour: '#ff0000',
  waypoints: [],
  geometry: {
    type: 'LineString',
    coordinates: [
      [-3, 54, 120],
      [-3, 54.01],
    ],
  },
  distance: '9000',
  duration: 7200,
  ascent: 300,
  descent: null,
  difficulty: 'Moderate',
};

const START = { name: 'Map point · 54.000°N 3.000°W', lat: 54, lng: -3 };

beforeEach(async () => {
  await secureStore.set('api_token', 'ann');
  await secureStore.set('user_id', 'ann');
  forgetAccount();
});

it.each([
  [{}, true],
  [{ difficulty: 'moderate' }, false],
  [{ id: ' ' }, false],
  [{ colour: 'red' }, false],
  [{ ascent: -1 }, false],
  [{ duration: undefined }, false],
  [
    {
      geometry: {
        type: 'LineString',
        coordinates: [
          ['-3', 54],
          [-3, 55],
        ],
      },
    },
    false,
  ],
  [{ waypoints: [{ lat: 54, lng: -3, name: null }] }, false],
  [{ elevationProfile: [1, 'x'] }, false],
])('takes a suggested route whole or not at all: %j', (part, isGood) => {
  expect(normaliseAutoRouteAlternative({ ...route, ...part }) !== null).toBe(isGood);
});

it('leaves out a profile with missing heights, which would otherwise dip to sea level', () => {
  const profileOf = (...elevationProfile: unknown[]) =>
    normaliseAutoRouteAlternative({ ...route, elevationProfile })?.elevationProfile;
  expect([profileOf(300, '320'), profileOf(300, null)]).toEqual([[300, 320], undefined]);
});

it('keeps the results when a point gets its name late, and makes one of them the plan', async () => {
  answerRequests(({ path }) =>
    path === '/api/route/generate' ? { alternatives: [route], notice: 'Few.' } : 500,
  );
  let name = (_: string) => {};
  routeGenerator.startAutoRoutePick('start');
  routeGenerator.finishAutoRoutePick(START, new Promise((resolve) => (name = resolve)));
  await routeGenerator.generate();
  name('Map point · Near Catbells');
  await Promise.resolve();
  expect(routeGenerator.state.getState()).toMatchObject({
    start: START,
    alternatives: [{ name: 'Round' }],
    notice: 'Few.',
  });
  routeGenerator.choose({ activityType: 'Hiking' });
  routeGenerator.acceptSuggestion();
  expect(isRouteReady(plannerState.getState())).toBe(true);
  expect(plannerState.getState()).toMatchObject({ routeName: 'Round', isOwnPlan: true });
});

it('says that there are no routes when the service sends something else', async () => {
  answerRequests(() => new Response('Busy'));
  routeGenerator.startAutoRoutePick('start');
  routeGenerator.finishAutoRoutePick(START);
  await routeGenerator.generate();
  expect(routeGenerator.state.getState().error).toBe('No suitable routes were found');
});

it('drops an answer to wishes that have changed', async () => {
  let answer = (_: unknown) => {};
  answerRequests(() => new Promise((resolve) => (answer = resolve)));
  routeGenerator.startAutoRoutePick('destination');
  routeGenerator.finishAutoRoutePick(START);
  const generating = routeGenerator.generate();
  await vi.waitFor(() => expect(routeGenerator.state.getState().busy).toBe(true));
  routeGenerator.choose({ targetDistanceKm: 20 });
  answer({ alternatives: [route] });
  await generating;
  expect(routeGenerator.state.getState()).toMatchObject({ busy: false, alternatives: [], error: null });
});

it('suggests nothing any more once another route has come onto the map', async () => {
  let answer = (_: unknown) => {};
  answerRequests(({ path }) =>
    path === '/api/route/generate' ? new Promise((resolve) => (answer = resolve)) : 500,
  );
  routeGenerator.choose({ start: START });
  const generating = routeGenerator.generate();
  await vi.waitFor(() => expect(routeGenerator.state.getState().busy).toBe(true));
  routeShown.emit({ line: [], from: 'activity' });
  answer({ alternatives: [route] });
  await generating;
  expect(routeGenerator.state.getState().alternatives).toEqual([]);
});

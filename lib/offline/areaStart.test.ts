import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { normaliseMapConfig } from '@/lib/maps/mapConfig';
import { mapData } from '@/lib/maps/mapData';
import { forgetAccount } from '@/lib/session/accountForgotten';
import { answerRequests } from '@/lib/testing/requests';
import { offlinePacks } from '@/platform/offlinePacks';
import { packStore } from '@/platform/offlinePacks.node';
import { secureStore } from '@/platform/secureStore';
import { startArea } from './areaStart';

const HILL = {
  type: 'Feature',
  geometry: { type: 'Point', coordinates: [-3, 54.5] },
  properties: { name: 'Great Gable', slug: 'great-gable', metres: 899 },
};
const PLAN = { label: 'Around Great Gable', bounds: [-3.1, 54.4, -2.9, 54.6] as const, styleId: 'light' };
const start = () => startArea({ ...PLAN, bounds: [...PLAN.bounds] });

async function signIn(user: string) {
  forgetAccount();
  await secureStore.set('user_id', user);
  await secureStore.set('api_token', `token of ${user}`);
  mapData.setState({
    config: normaliseMapConfig({ styles: [{ id: 'light', name: 'Light' }] }),
    fells: normaliseMapFellFeatureCollection({ type: 'FeatureCollection', features: [HILL] }),
  });
}

/** Runs once the phone asks for the download's own token, which then is given, or refused. */
let asksForSession: () => unknown;

beforeEach(async () => {
  packStore.reset();
  answerRequests(({ path }) => {
    if (path.endsWith('-session')) return asksForSession();
    return { type: 'FeatureCollection', features: [] };
  });
  await signIn('1');
});
afterEach(() => vi.unstubAllGlobals());

const GRANTED = { offlineToken: 'x'.repeat(40) };

it('saves the area of whoever asked for it', async () => {
  asksForSession = () => GRANTED;
  await start();
  expect((await offlinePacks.list()).map(({ metadata }) => metadata.ownerId)).toEqual(['1']);
});

it.each([GRANTED, 500])('leaves the next account alone when the answer is late: %j', async (answer) => {
  asksForSession = async () => {
    await signIn('2');
    return answer;
  };
  // Whatever it rejected with would be told to the other.
  await expect(start()).resolves.toBeUndefined();
  expect(await offlinePacks.list()).toEqual([]);
});

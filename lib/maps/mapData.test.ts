import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { normaliseMapFellFeatureCollection } from './features';
import { writeOfflineMapCache } from './mapCache';
import { normaliseMapConfig } from './mapConfig';
import { ensureMapData, mapData, readCachedMapData, refreshMapData } from './mapData';

const hills = (...names: string[]) => ({
  type: 'FeatureCollection',
  features: names.map((name) => ({
    type: 'Feature',
    geometry: { type: 'Point', coordinates: [-3, 54] },
    properties: { name },
  })),
});
const config = (name: string) => ({ styles: [{ id: name, name }] });

const replies: Record<string, unknown> = {};
let asked: string[];

const shown = () => {
  const { config, fells } = mapData.getState();
  return [config?.styles[0]?.name, fells?.features[0]?.properties.name];
};

beforeEach(async () => {
  asked = [];
  vi.stubGlobal('fetch', async (address: string) => {
    const path = address.slice(address.lastIndexOf('/'));
    asked.push(path);
    return Response.json(replies[path] ?? {});
  });
  await secureStore.set('api_token', 'ann');
  await secureStore.set('user_id', '7');
  forgetAccount();
});
afterEach(async () => {
  vi.unstubAllGlobals();
  for (const name of await files.list(files.documents)) await files.remove(files.documents + name);
});

it('sends each request only once, however many screens need the data', async () => {
  replies['/map-config'] = config('Light');
  replies['/map-fells'] = hills('Great Gable');
  replies['/classifications'] = { classifications: [{ slug: 'munros', totalFells: 282 }, { slug: 'x' }] };
  expect(await Promise.all([refreshMapData(), ensureMapData()])).toEqual([true, true]);
  await ensureMapData();
  expect(asked.sort()).toEqual(['/classifications', '/map-config', '/map-fells']);
  expect(shown()).toEqual(['Light', 'Great Gable']);
  expect([...mapData.getState().classificationTotals]).toEqual([['munro', 282]]);
});

it.each([{}, null, [], { styles: [], features: [] }])(
  'keeps the map that it has when the service answers %j',
  async (empty) => {
    await writeOfflineMapCache(
      normaliseMapConfig(config('Kept')),
      normaliseMapFellFeatureCollection(hills('Pillar')),
    );
    replies['/map-config'] = replies['/map-fells'] = empty;
    expect(await refreshMapData()).toBe(false);
    expect(shown()).toEqual(['Kept', 'Pillar']);
    forgetAccount();
    await readCachedMapData();
    expect(shown()).toEqual(['Kept', 'Pillar']);
  },
);

it('keeps the token that an answer leaves out, for the same account', async () => {
  replies['/map-config'] = { ...config('Light'), mapboxToken: 'pk' };
  await refreshMapData();
  replies['/map-config'] = config('Dark');
  await refreshMapData();
  expect(mapData.getState().config).toMatchObject({ mapboxToken: 'pk', styles: [{ id: 'Dark' }] });
  forgetAccount();
  await secureStore.set('user_id', '8');
  await refreshMapData();
  expect(mapData.getState().config?.mapboxToken).toBeNull();
});

it('shows a late answer to nobody else', async () => {
  replies['/map-config'] = config('Ann’s');
  const late = refreshMapData();
  await vi.waitFor(() => expect(asked).toContain('/map-config'));
  forgetAccount();
  expect(await late).toBe(false);
  expect(shown()).toEqual([undefined, undefined]);
});

import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { normaliseMapFellFeatureCollection } from './features';
import {
  readOfflineMapCache,
  readOfflineMapConfigCache,
  readOfflineMapOverlaySnapshot,
  writeOfflineMapCache,
  writeOfflineMapOverlay,
  writeRequiredOfflineMapCache,
} from './mapCache';
import { normaliseMapConfig } from './mapConfig';

const config = normaliseMapConfig({ mapboxToken: 'pk', osApiKey: 'secret' });
const catalogue = (...names: string[]) =>
  normaliseMapFellFeatureCollection({
    type: 'FeatureCollection',
    features: names.map((name) => ({
      geometry: { type: 'Point', coordinates: [-3, 54] },
      properties: { name },
    })),
  });
const hills = async () => (await readOfflineMapCache())?.fells.features.map((hill) => hill.properties.name);
const basePath = `${files.documents}scarrowden-map-cache-v4-base-7.json`;
const CAIRNS =
  'Scarrowden could not save the cairns for this offline area. Check free storage and try again.';

beforeEach(() => secureStore.set('user_id', '7'));
afterEach(async () => {
  vi.restoreAllMocks();
  for (const name of await files.list(files.documents)) await files.remove(files.documents + name);
});

it('keeps an account’s hills for that account alone, without the key that nobody reads', async () => {
  await writeRequiredOfflineMapCache(config, catalogue('Great Gable'));
  expect(await hills()).toEqual(['Great Gable']);
  expect(await files.read(basePath)).not.toContain('secret');

  await secureStore.set('user_id', '8');
  expect([await readOfflineMapConfigCache(), await readOfflineMapCache()]).toEqual([null, null]);
  await secureStore.remove('user_id');
  await expect(writeRequiredOfflineMapCache(config, catalogue('x'))).rejects.toThrow('Sign in again');
  await secureStore.set('user_id', '7');
  expect(await hills()).toEqual(['Great Gable']);
});

it('keeps the old hills when storage is full, the account changes or there are none to save', async () => {
  await writeRequiredOfflineMapCache(config, catalogue('Great Gable'));
  await expect(writeRequiredOfflineMapCache(config, catalogue())).rejects.toThrow(CAIRNS);

  const write = files.write;
  vi.spyOn(files, 'write').mockImplementation(async (uri, text) => {
    await write(uri, text.slice(0, 20));
    throw new Error('No space left on device');
  });
  await expect(writeRequiredOfflineMapCache(config, catalogue('Pillar'))).rejects.toThrow(CAIRNS);
  vi.restoreAllMocks();

  vi.spyOn(files, 'write').mockImplementation(async (uri, text) => {
    await write(uri, text);
    await secureStore.set('user_id', '8');
  });
  await writeOfflineMapCache(config, catalogue('Pillar'));
  await secureStore.set('user_id', '7');
  expect(await hills()).toEqual(['Great Gable']);
});

it('reads the previous copy when a replacement was cut short', async () => {
  await writeOfflineMapCache(config, catalogue('Great Gable'));
  await files.move(basePath, `${basePath}.previous`);
  expect(await hills()).toEqual(['Great Gable']);
});

it.each(['', '{', '{"version":3}', '{"version":4,"ownerUserId":"7","config":{}}'])(
  'reads nothing from %j',
  async (text) => {
    await files.write(basePath, text);
    expect(await readOfflineMapCache()).toBeNull();
    expect((await files.info(basePath)).exists).toBe(true);
  },
);

it('dates an overlay by its file', async () => {
  await writeOfflineMapOverlay('lakes', { type: 'FeatureCollection', features: [] });
  await writeOfflineMapOverlay('lakes', undefined);
  const snapshot = await readOfflineMapOverlaySnapshot('lakes');
  expect(snapshot?.data).toEqual({ type: 'FeatureCollection', features: [] });
  expect(Math.abs(Date.now() - (snapshot?.savedAt ?? 0))).toBeLessThan(60_000);
});

import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import {
  deleteRoutePlannerDraft,
  migrateLegacyRoutePlannerDraftAtLaunch,
  readRoutePlannerDraft,
  writeRoutePlannerDraft,
} from './plannerDraft';

const LEGACY_KEY = 'fe_zunsj_aclhw';

const draft = (routeName: string, savedAt = 100) => ({ waypoints: [], routeName, savedAt });
const put = (name: string, content: object | string) =>
  files.write(
    `${files.documents}route-planner-draft${name}.json`,
    typeof content === 'string' ? content : JSON.stringify(content),
  );
const own = (routeName: string, savedAt?: number) => ({ ...draft(routeName, savedAt), ownerUserId: '7' });
const foreign = (routeName: string) => ({ ...draft(routeName), ownerUserId: '8' });
const route = async () => (await readRoutePlannerDraft())?.routeName ?? null;

/** What is left on the phone: the ends of the draft files' names, and "entry" for the legacy entry in the key store. */
async function left() {
  const names = (await files.list(files.documents)).map((name) => name.replace('route-planner-draft', ''));
  return [...names.sort(), ...((await secureStore.get(LEGACY_KEY)) ? ['entry'] : [])];
}

beforeEach(() => secureStore.set('user_id', '7'));
afterEach(async () => {
  vi.restoreAllMocks();
  await secureStore.remove(LEGACY_KEY);
  for (const name of await files.list(files.documents)) await files.remove(files.documents + name);
});

it('keeps one draft for each account until it is deleted', async () => {
  await secureStore.set(LEGACY_KEY, 'old');
  await writeRoutePlannerDraft(draft('Gable'));
  expect(await left()).toEqual(['-7.json']);
  expect(await readRoutePlannerDraft()).toEqual({ ...draft('Gable'), ownerUserId: '7', version: 3 });

  await secureStore.set('user_id', '8');
  expect(await route()).toBeNull();
  await secureStore.remove('user_id');
  await expect(writeRoutePlannerDraft(draft('Pillar'))).rejects.toThrow('ROUTE_DRAFT_OWNER_MISSING');
  await deleteRoutePlannerDraft();
  expect([await route(), await left()]).toEqual([null, ['-7.json']]);

  await secureStore.set('user_id', '7');
  await deleteRoutePlannerDraft();
  expect([await route(), await left()]).toEqual([null, []]);
});

it('writes for the account that planned the route, though another signs in meanwhile', async () => {
  const writes = [writeRoutePlannerDraft(draft('Gable')), writeRoutePlannerDraft(draft('Pillar'))];
  await secureStore.set('user_id', '8');
  await Promise.all(writes);
  expect(await route()).toBeNull();
  await secureStore.set('user_id', '7');
  expect(await route()).toBe('Pillar');
});

it.each([
  ['the newest copy', { '-7': own('a', 100), '-7.tmp': own('b', 200), '-7.backup': own('c', 50) }, 'b'],
  ['the backup of a write that was cut short', { '-7.backup': own('c'), '-7.tmp': '{"waypo' }, 'c'],
  ['the draft before an equally old backup', { '-7': own('a'), '-7.backup': own('c') }, 'a'],
  ['an equally old temporary copy before the draft', { '-7': own('a'), '-7.tmp': own('b') }, 'b'],
])('reads %s and leaves only that', async (_, copies, expected) => {
  for (const [name, content] of Object.entries(copies)) await put(name, content);
  expect([await route(), await left()]).toEqual([expected, ['-7.json']]);
  expect(await route()).toBe(expected);
});

it.each([
  ['another account’s', JSON.stringify(foreign('x'))],
  ['nobody’s', JSON.stringify(draft('x'))],
  ['a broken', '{"waypo'],
  ['an oversized', JSON.stringify(own('x')).padEnd(16_777_217)],
])('reports %s draft once and removes it', async (_, text) => {
  await put('-7', text);
  await expect(readRoutePlannerDraft()).rejects.toThrow('ROUTE_DRAFT_INVALID');
  expect([await route(), await left()]).toEqual([null, []]);
});

it('keeps a draft that can’t be read just now', async () => {
  await put('-7', own('Gable'));
  vi.spyOn(files, 'read').mockRejectedValueOnce(new Error('Busy'));
  await expect(readRoutePlannerDraft()).rejects.toThrow('Busy');
  expect(await route()).toBe('Gable');
});

it('takes over the entry of an early version, and keeps it while storage is full', async () => {
  await secureStore.set(LEGACY_KEY, JSON.stringify(foreign('Gable')));
  vi.spyOn(files, 'write').mockRejectedValueOnce(new Error('Full'));
  await expect(readRoutePlannerDraft()).rejects.toThrow('Full');
  expect(await readRoutePlannerDraft()).toEqual({ ...own('Gable'), version: 3 });
  expect(await left()).toEqual(['-7.json']);

  await deleteRoutePlannerDraft();
  await secureStore.set(LEGACY_KEY, 'nonsense');
  await expect(readRoutePlannerDraft()).rejects.toThrow('ROUTE_DRAFT_INVALID');
  expect([await route(), await left()]).toEqual([null, []]);
});

it.each<[string, Record<string, object | string>, object | null, string | null]>([
  ['the old draft first', { '': draft('a'), '.backup': draft('b'), '.tmp': draft('c') }, draft('d'), 'a'],
  ['the next that is usable', { '': foreign('a'), '.backup': '{', '.tmp': own('c') }, draft('d'), 'c'],
  ['the entry last', { '': foreign('a') }, { ...draft('d'), ownerUserId: '' }, 'd'],
  ['nothing of another account', { '': foreign('a') }, foreign('d'), null],
  ['nothing when the account has a draft', { '-7': own('own'), '': draft('a', 900) }, draft('d'), 'own'],
  ['nothing when a write was cut short', { '-7.backup': own('own'), '': draft('a', 900) }, null, 'own'],
])('moves to the account at the start: %s', async (_, copies, entry, expected) => {
  for (const [name, content] of Object.entries(copies)) await put(name, content);
  if (entry) await secureStore.set(LEGACY_KEY, JSON.stringify(entry));
  await migrateLegacyRoutePlannerDraftAtLaunch();
  expect(await left()).toEqual(expected ? ['-7.json'] : []);
  expect(await route()).toBe(expected);
});

it('removes old drafts when nobody is signed in, but not when the phone can’t tell or is full', async () => {
  await put('', draft('Gable'));
  vi.spyOn(secureStore, 'get').mockRejectedValueOnce(new Error('Locked'));
  await expect(migrateLegacyRoutePlannerDraftAtLaunch()).rejects.toThrow('Locked');
  vi.spyOn(files, 'write').mockRejectedValueOnce(new Error('Full'));
  await expect(migrateLegacyRoutePlannerDraftAtLaunch()).rejects.toThrow('Full');
  expect(await left()).toEqual(['.json']);

  await secureStore.remove('user_id');
  await migrateLegacyRoutePlannerDraftAtLaunch();
  expect(await left()).toEqual([]);
});

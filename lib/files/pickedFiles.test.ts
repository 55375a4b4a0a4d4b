import { beforeEach, expect, test, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { files } from '@/platform/files';
import { createPickedFiles, type PickedFile } from './pickedFiles';

const copies = async () => (await files.list(files.cache)).sort();

async function copy(name: string, size = 1): Promise<PickedFile> {
  const uri = files.cache + name;
  await files.write(uri, name);
  return { uri, name, size };
}

const create = () =>
  createPickedFiles<string>({ max: 3, maxBytes: 100, accepts: ({ name }) => name !== 'walk.kml' });

const names = (list: ReturnType<typeof create>) => list.store.getState().files.map(({ name }) => name);

beforeEach(async () => {
  for (const name of await files.list(files.cache)) await files.remove(files.cache + name);
});

test('files that don’t suit, are too large or find no room are refused, and their copies removed', async () => {
  const list = create();
  const refused = await list.choose(async (room) => {
    expect(room).toBe(3);
    return Promise.all([copy('a'), copy('walk.kml'), copy('big', 101), copy('b'), copy('c'), copy('d')]);
  });
  expect(refused).toMatchObject({ unsuitable: [{ name: 'walk.kml' }], tooLarge: [{ name: 'big' }] });
  expect(names(list)).toEqual(['a', 'b', 'c']);
  expect(await copies()).toEqual(['a', 'b', 'c']);
});

test('another choice can replace a full list, also if the form is sent before its files are there', async () => {
  const list = create();
  const choose = (...chosen: Promise<PickedFile>[]) =>
    list.choose(() => Promise.all(chosen), { replaces: true });
  await choose(copy('a'), copy('b'), copy('c'));
  await choose(copy('big', 101));
  expect(names(list)).toEqual(['a', 'b', 'c']);
  await choose(copy('d'), copy('e'));
  expect([names(list), await copies()]).toEqual([
    ['d', 'e'],
    ['d', 'e'],
  ]);

  void choose(copy('f'));
  expect(await list.lockWhile(async () => names(list))).toEqual(['f']);
});

test('a form goes out without files that are still not there after a minute only if the user says so', async () => {
  const list = create();
  await list.choose(async () => [await copy('a')]);
  let answer = (_: PickedFile[]) => {};
  const pick = () => new Promise<PickedFile[]>((resolve) => (answer = resolve));
  const choice = list.choose(pick, { replaces: true });
  vi.useFakeTimers();
  const sent: unknown[] = [];
  for (const answer of ['no', 'yes']) {
    dialogAnswers.push(answer);
    void list.lockWhile(async () => sent.push(names(list))).catch(() => sent.push('waits'));
    await vi.advanceTimersByTimeAsync(60_000);
  }
  expect(sent).toEqual(['waits', ['a']]);
  vi.useRealTimers();
  const second = list.lockWhile(async () => {
    answer([await copy('late')]);
    await choice;
    return names(list);
  });
  expect(await second).toEqual(['a', 'late']);
});

test('a form asks, too, if its files could not be loaded, but only once', async () => {
  const list = create();
  const choice = list.choose(() => Promise.reject(new Error('No signal.')));
  const sending = list.lockWhile(async () => 'sent');
  await expect(choice).rejects.toThrow('No signal.');
  await expect(sending).rejects.toThrow();
  expect(await list.lockWhile(async () => 'sent')).toBe('sent');
});

test('the next user is not asked about files that the last one was waiting for', async () => {
  const list = create();
  void list.choose(() => new Promise(() => {}));
  shownDialogs.length = 0;
  vi.useFakeTimers();
  const sending = expect(list.lockWhile(async () => 'sent')).rejects.toThrow();
  forgetAccount();
  await vi.advanceTimersByTimeAsync(60_000);
  await sending;
  vi.useRealTimers();
  expect(shownDialogs).toEqual([]);
});

test('a second try sends only what is left, and nothing can change the list meanwhile', async () => {
  const list = create();
  await list.choose(async () => [await copy('a'), await copy('b'), await copy('c')]);
  const sent: string[] = [];
  let isServiceDown = true;
  const send = async ({ uri, name }: PickedFile) => {
    list.remove(uri);
    expect(await list.choose(async () => [await copy('late')])).toBeNull();
    sent.push(name!);
    if (name === 'b' && isServiceDown) throw new Error('Down.');
    return `/photos/${name}`;
  };
  await expect(list.send(send)).rejects.toThrow('Down.');
  isServiceDown = false;
  await list.send(send);
  expect(sent).toEqual(['a', 'b', 'b', 'c']);
  expect(list.store.getState().files.map(({ result }) => result)).toEqual([
    '/photos/a',
    '/photos/b',
    '/photos/c',
  ]);
});

test('a form left while its files are on their way sends them all, then their copies go', async () => {
  const list = create();
  await list.choose(async () => [await copy('a'), await copy('b')]);
  const sent: string[] = [];
  await list.send(async ({ uri }) => {
    list.close();
    sent.push(await files.read(uri));
    return '';
  });
  expect(sent).toEqual(['a', 'b']);
  expect(await copies()).toEqual([]);
});

test('what is chosen after the form has gone is removed', async () => {
  const list = create();
  const choice = list.choose(async () => {
    list.close();
    return [await copy('a')];
  });
  expect(await choice).toBeNull();
  expect(await copies()).toEqual([]);
});

test('nothing is sent for an account that signs in while the last one’s files are being copied', async () => {
  const list = create();
  const choice = list.choose(async () => [await copy('a')]);
  const sending = list.lockWhile(async () => 'sent');
  forgetAccount();
  await expect(sending).rejects.toThrow();
  await choice;
  expect(names(list)).toEqual([]);
  expect(await copies()).toEqual([]);
});

import { afterEach, expect, it, vi } from 'vitest';
import { files } from '@/platform/files';
import { readAtomicFile, writeAtomicFile } from './atomicFile';

const path = `${files.documents}pack.json`;

afterEach(async () => {
  vi.restoreAllMocks();
  for (const copy of ['', '.pending', '.previous']) await files.remove(path + copy);
});

/** Simulates a kill: after this many calls, no file can be written, moved or removed. */
function killAfter(calls: number) {
  let left = calls;
  const dead = () => new Promise<never>((_, reject) => reject(new Error('killed')));
  for (const name of ['write', 'move', 'remove'] as const) {
    const real = files[name] as (...args: string[]) => Promise<void>;
    vi.spyOn(files, name).mockImplementation((...args: string[]) => (left-- > 0 ? real(...args) : dead()));
  }
}

it.each([0, 1, 2, 3, 4, 5])('keeps a whole copy when killed after %i steps', async (steps) => {
  await writeAtomicFile(path, 'old');
  killAfter(steps);
  await writeAtomicFile(path, 'new').catch(() => {});
  vi.restoreAllMocks();
  expect(['old', 'new']).toContain(await readAtomicFile(path));

  // The next replacement must not take away the only good copy either.
  killAfter(steps);
  await writeAtomicFile(path, 'newer').catch(() => {});
  vi.restoreAllMocks();
  expect(['old', 'new', 'newer']).toContain(await readAtomicFile(path));
});

it('keeps the order of the calls', async () => {
  await Promise.all(['a', 'b', 'c'].map((text) => writeAtomicFile(path, text)));
  expect(await readAtomicFile(path)).toBe('c');
});

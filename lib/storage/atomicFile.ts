import { createQueue } from '@/lib/async';
import { files } from '@/platform/files';

interface ReplaceOptions {
  /** Other names for the new copy and the previous one. `readAtomicFile` doesn't look for them. */
  siblings?: { pending: string; previous: string };
  /** Set to false to skip reading the new copy back. */
  verify?: boolean;
  /** Called just before the new copy replaces the file. If it rejects, the old file stays. */
  beforeSwap?: () => Promise<void>;
}

interface ReadOptions {
  /** A larger file isn't read and counts as missing. */
  maxBytes?: number;
}

const queues = new Map<string, { enqueue: ReturnType<typeof createQueue>; waiting: number }>();

/** Runs the work after all earlier work on the same path. */
async function enqueueForPath<Result>(path: string, work: () => Promise<Result>): Promise<Result> {
  const queue = queues.get(path) ?? { enqueue: createQueue(), waiting: 0 };
  queues.set(path, queue);
  queue.waiting++;
  try {
    return await queue.enqueue(work);
  } finally {
    if (--queue.waiting === 0) queues.delete(path);
  }
}

const siblingsOf = (path: string) => ({ pending: `${path}.pending`, previous: `${path}.previous` });

/**
 * Replaces a file so that `readAtomicFile` finds a whole copy, old or new, even if the app is killed at any
 * moment. To ensure this, the previous copy is deleted only while the file itself exists, and the file is
 * moved away only once the new copy is complete.
 */
export function writeAtomicFile(path: string, text: string, options: ReplaceOptions = {}): Promise<void> {
  const { pending, previous } = options.siblings ?? siblingsOf(path);
  return enqueueForPath(path, async () => {
    let isAside = false;
    try {
      await files.write(pending, text);
      if (options.verify !== false && (await files.read(pending)) !== text) {
        throw new Error('The file could not be written whole.');
      }
      await options.beforeSwap?.();
      if ((await files.info(path)).exists) {
        await files.remove(previous);
        await files.move(path, previous);
        isAside = true;
      }
      await files.move(pending, path);
    } catch (error) {
      if (isAside) await files.move(previous, path).catch(() => {});
      await files.remove(pending).catch(() => {});
      throw error;
    }
    await files.remove(previous).catch(() => {});
  });
}

/** Returns the file's text, or the previous copy's if a replacement was interrupted, or null. */
export function readAtomicFile(
  path: string,
  { maxBytes = Infinity }: ReadOptions = {},
): Promise<string | null> {
  return enqueueForPath(path, async () => {
    for (const copy of [path, siblingsOf(path).previous]) {
      const { exists, size } = await files.info(copy);
      if (exists) return size <= maxBytes ? files.read(copy) : null;
    }
    return null;
  });
}

/** Deletes a file after all earlier writes to it, along with the copies that could bring it back. */
export const removeAtomicFile = (path: string): Promise<void> =>
  enqueueForPath(path, async () => {
    const { pending, previous } = siblingsOf(path);
    for (const copy of [previous, pending, path]) await files.remove(copy);
  });

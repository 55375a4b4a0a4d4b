import { createQueue } from '@/lib/async';
import { files } from '@/platform/files';

interface ReplaceOptions {
  /** Other names for the copy being written and the one that it replaces. `readReplaced` doesn't know them. */
  siblings?: { pending: string; previous: string };
  /** False when the new copy counts without being read back. */
  verify?: boolean;
  /** A last look before the new copy takes the file's place; rejects to keep the old one. */
  beforeSwap?: () => Promise<void>;
}

interface ReadOptions {
  /** A larger file isn't read: it counts as none. */
  maxBytes?: number;
}

const queues = new Map<string, { enqueue: ReturnType<typeof createQueue>; waiting: number }>();

/** Runs work on one path after all that was asked for it before. */
async function inOrder<Result>(path: string, work: () => Promise<Result>): Promise<Result> {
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
 * Replaces a file so that a kill at any moment leaves a whole copy, old or new, for `readReplaced` to find. The
 * previous copy goes only while the target stands, and the target moves aside only when a whole new copy waits.
 */
export function replaceFile(path: string, text: string, options: ReplaceOptions = {}): Promise<void> {
  const { pending, previous } = options.siblings ?? siblingsOf(path);
  return inOrder(path, async () => {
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

/** The file's text, or the previous copy's when a replacement was cut short; null when there is neither. */
export function readReplaced(
  path: string,
  { maxBytes = Infinity }: ReadOptions = {},
): Promise<string | null> {
  return inOrder(path, async () => {
    for (const copy of [path, siblingsOf(path).previous]) {
      const { exists, size } = await files.info(copy);
      if (exists) return size <= maxBytes ? files.read(copy) : null;
    }
    return null;
  });
}

/** Removes a file for good, after all writes that were asked for before, with the copies that could bring it back. */
export const removeReplaced = (path: string): Promise<void> =>
  inOrder(path, async () => {
    const { pending, previous } = siblingsOf(path);
    for (const copy of [previous, pending, path]) await files.remove(copy);
  });

import { createQueue } from '@/lib/async';
import { files } from '@/platform/files';

export interface ReplaceOptions {
  /** Added to the file's name for the copy being written. */
  pending?: string;
  /** Added to the file's name for the copy that the new one replaces. */
  previous?: string;
  /** The names themselves, where they aren't the file's name with something added. */
  siblings?: { pending: string; previous: string };
  /** Reads the new copy back before it counts. */
  verify?: boolean;
  /** A last look before the new copy takes the file's place; rejects to keep the old one. */
  beforeSwap?: () => Promise<void>;
  /** Leaves the copy that was replaced in place. */
  keepPrevious?: boolean;
  /** A larger file isn't read: it counts as none. */
  maxBytes?: number;
}

const queues = new Map<string, { enqueue: ReturnType<typeof createQueue>; waiting: number }>();

/** Runs work on one path after all that was asked for it before. */
export async function inOrder<Result>(path: string, work: () => Promise<Result>): Promise<Result> {
  const queue = queues.get(path) ?? { enqueue: createQueue(), waiting: 0 };
  queues.set(path, queue);
  queue.waiting++;
  try {
    return await queue.enqueue(work);
  } finally {
    if (--queue.waiting === 0) queues.delete(path);
  }
}

const siblingsOf = (
  path: string,
  { siblings, pending = '.pending', previous = '.previous' }: ReplaceOptions,
) => siblings ?? { pending: path + pending, previous: path + previous };

/**
 * Replaces a file so that a kill at any moment leaves a whole copy, old or new, for `readReplaced` to find. The
 * previous copy goes only while the target stands, and the target moves aside only when a whole new copy waits.
 */
export function replaceFile(path: string, text: string, options: ReplaceOptions = {}): Promise<void> {
  const { pending, previous } = siblingsOf(path, options);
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
    if (!options.keepPrevious) await files.remove(previous).catch(() => {});
  });
}

/** The file's text, or the previous copy's when a replacement was cut short; null when there is neither. */
export async function readReplaced(path: string, options: ReplaceOptions = {}): Promise<string | null> {
  const { previous } = siblingsOf(path, options);
  const { maxBytes = Infinity } = options;
  return inOrder(path, async () => {
    for (const copy of [path, previous]) {
      const { exists, size } = await files.info(copy);
      if (exists) return size <= maxBytes ? files.read(copy) : null;
    }
    return null;
  });
}

/** Removes the file and both copies. */
export function removeReplaced(path: string, options: ReplaceOptions = {}): Promise<void> {
  const { pending, previous } = siblingsOf(path, options);
  return inOrder(path, async () => {
    for (const file of [previous, pending, path]) await files.remove(file);
  });
}

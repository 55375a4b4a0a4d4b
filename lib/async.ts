/** Waits for the work, but resolves with the fallback after the limit. The work itself goes on. */
export function withTimeout<Result, Fallback>(
  work: Promise<Result>,
  limitMs: number,
  fallback: Fallback,
): Promise<Result | Fallback> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => resolve(fallback), limitMs);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** Waits for the work until the limit and ignores its failure. For steps that mustn't hold the user up. */
export function attempt(work: () => Promise<unknown>, limitMs: number): Promise<void> {
  // The work may also throw before it returns a promise.
  const run = Promise.resolve().then(work);
  return withTimeout(
    run.then(
      () => undefined,
      () => undefined,
    ),
    limitMs,
    undefined,
  );
}

/** Lets only one run happen at a time. A call during a run returns the promise of that run. */
export function singleFlight<Arguments extends unknown[], Result>(
  work: (...args: Arguments) => Promise<Result>,
): (...args: Arguments) => Promise<Result> {
  let running: Promise<Result> | null = null;
  return (...args) => {
    if (running) return running;
    const run = work(...args).finally(() => {
      if (running === run) running = null;
    });
    running = run;
    return run;
  };
}

/** Runs work one after another, in the order of the calls. A failure doesn't stop the work behind it. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return function enqueue<Result>(work: () => Promise<Result>): Promise<Result> {
    const run = last.then(() => work());
    last = run.catch(() => {});
    return run;
  };
}

/**
 * Runs the work for each item, at most `atOnce` at a time. The results keep the order of the items. After a
 * failure, no further item is started.
 */
export async function mapConcurrently<Item, Result>(
  items: readonly Item[],
  atOnce: number,
  work: (item: Item, index: number) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = [];
  let next = 0;
  async function goOn() {
    while (next < items.length) {
      const index = next++;
      try {
        results[index] = await work(items[index]!, index);
      } catch (error) {
        next = items.length;
        throw error;
      }
    }
  }
  await Promise.all(Array.from({ length: Math.min(Math.max(1, atOnce || 1), items.length) }, goOn));
  return results;
}

export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

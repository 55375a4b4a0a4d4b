/** A promise that settles with the work or, after the limit, with the fallback. The work goes on. */
export function withLimit<Result, Fallback>(
  work: Promise<Result>,
  limitMs: number,
  fallback: Fallback,
): Promise<Result | Fallback> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => resolve(fallback), limitMs);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** For a step that mustn't hold the user up: waits for it at most so long, whatever becomes of it. */
export function attempt(work: () => Promise<unknown>, limitMs: number): Promise<void> {
  // The work may also fail before it gives a promise.
  const run = Promise.resolve().then(work);
  return withLimit(
    run.then(
      () => undefined,
      () => undefined,
    ),
    limitMs,
    undefined,
  );
}

/** One run for all callers: a call during a run gives that run's very promise. */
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

/** Runs work one after another, in the order of the calls; a failure doesn't stop what follows. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return function enqueue<Result>(work: () => Promise<Result>): Promise<Result> {
    const run = last.then(() => work());
    last = run.catch(() => {});
    return run;
  };
}

/** Works through a list, at most so many at once; the results keep its order. After a failure nothing new begins. */
export async function mapSeveral<Item, Result>(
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

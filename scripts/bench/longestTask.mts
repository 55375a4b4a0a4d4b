import type { Browser } from 'playwright-core';

interface TraceEvent {
  name: string;
  ph: string;
  pid: number;
  tid: number;
  /** Start and duration in real time, in microseconds. */
  ts: number;
  dur?: number;
  /** CPU time in microseconds. Other programs don't affect it. */
  tdur?: number;
  args: { name?: string };
}

/**
 * The test driver listens to the network. For that, the browser writes out every picture that it discards,
 * all in one task. Users never have this delay, so it doesn't count.
 */
const FOR_DRIVER = 'CppGC.CustomCallbacksProcessing';

/** The longest time in milliseconds for which the page couldn't react to a touch during the work. */
export async function longestTaskMs(browser: Browser, work: () => Promise<void>): Promise<number> {
  const session = await browser.newBrowserCDPSession();
  const events: TraceEvent[] = [];
  session.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])));
  const includedCategories = ['toplevel', '__metadata', 'disabled-by-default-devtools.timeline', 'cppgc'];
  await session.send('Tracing.start', { traceConfig: { includedCategories } });
  await work();
  const isComplete = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve));
  await session.send('Tracing.end');
  await isComplete;
  await session.detach();
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid}:${tid}`;
  const pageThreads = new Set(
    events.filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain').map(threadOf),
  );
  const tasks = events.filter((event) => event.name === 'RunTask' && pageThreads.has(threadOf(event)));
  if (tasks.length === 0) throw new Error('The browser reported no tasks');
  const forDriver = events.filter((event) => event.name === FOR_DRIVER && pageThreads.has(threadOf(event)));
  const ownTime = ({ ts, dur = 0, tdur = 0 }: TraceEvent) =>
    forDriver
      .filter((part) => part.ts >= ts && part.ts < ts + dur)
      .reduce((time, part) => time - (part.tdur ?? 0), tdur);
  return Math.max(...tasks.map(ownTime)) / 1000;
}

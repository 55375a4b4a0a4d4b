import { Buffer } from 'node:buffer';
import { performance } from 'node:perf_hooks';
import { clearTimeout, setTimeout } from 'node:timers';
import type { Host } from './device';

const FRAME_MS = 16;

/** Console functions whose output is ignored. */
const QUIET = ['log', 'info', 'debug', 'trace', 'table', 'group', 'groupCollapsed', 'groupEnd', 'assert'];

type Work = (...args: unknown[]) => void;

interface ErrorUtils {
  reportFatalError(error: unknown): void;
}

/** The globals that a phone's JavaScript engine and React Native's core add to the language. */
export function createEngine({ complain }: Host) {
  const timers = new Map<number, NodeJS.Timeout>();
  let lastTimer = 0;

  function guard(work: Work, ...args: unknown[]) {
    try {
      work(...args);
    } catch (error) {
      (globalThis as unknown as { ErrorUtils: ErrorUtils }).ErrorUtils.reportFatalError(error);
    }
  }

  function start(repeats: boolean, work: Work, ms = 0, ...args: unknown[]) {
    const timer = ++lastTimer;
    const wait = (delay: number) => timers.set(timer, setTimeout(fire, delay));
    function fire() {
      if (repeats) wait(ms);
      else timers.delete(timer);
      guard(work, ...args);
    }
    wait(ms);
    return timer;
  }

  function stop(timer: number) {
    clearTimeout(timers.get(timer));
    timers.delete(timer);
  }

  return {
    global: {
      setTimeout: (work: Work, ms?: number, ...args: unknown[]) => start(false, work, ms, ...args),
      setInterval: (work: Work, ms?: number, ...args: unknown[]) => start(true, work, ms, ...args),
      requestAnimationFrame: (work: Work) => start(false, () => work(Date.now()), FRAME_MS),
      clearTimeout: stop,
      clearInterval: stop,
      cancelAnimationFrame: stop,
      console: {
        ...Object.fromEntries(QUIET.map((name) => [name, () => {}])),
        warn: complain,
        error: complain,
      },
      TextEncoder: class {
        encode = (text = '') => Uint8Array.from(Buffer.from(text));
      },
      process: { env: {} },
      // Tells React Native that the engine has promises, so that it doesn't replace them with its own.
      HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
      nativePerformanceNow: () => performance.now(),
    },
    end: () => [...timers.keys()].forEach(stop),
  };
}

import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { location } from './location.web';

const HERE = { timestamp: 1, coords: { latitude: 54.45, longitude: -3.21, accuracy: 9 } };
const ANDROID = 'Mozilla/5.0 (Linux; Android 10; K)';
const LINUX = 'Mozilla/5.0 (X11; Linux x86_64)';

/** Like Chrome, it looks for the position while a page has a watch, and reports it once until it changes. */
function openBrowser(userAgent: string) {
  const watches = new Map<number, (position: typeof HERE) => void>();
  let id = 0;
  const browser = {
    searches: 0,
    find() {
      for (const tell of watches.values()) tell(HERE);
    },
  };
  vi.stubGlobal('navigator', {
    userAgent,
    geolocation: {
      watchPosition(tell: (position: typeof HERE) => void) {
        if (watches.size === 0) browser.searches += 1;
        watches.set(++id, tell);
        return id;
      },
      clearWatch: (id: number) => watches.delete(id),
    },
  });
  return browser;
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each([
  ['asks a computer that doesn’t move for its position again, and for each new listener', LINUX, [2, 3]],
  ['never interrupts a phone’s search for satellites', ANDROID, [1, 1]],
])('%s', async (_, userAgent, [withMap, later]) => {
  const browser = openBrowser(userAgent);
  const record = vi.fn(async () => {});
  location.defineTask('recording', record);
  await location.updates.start('recording');
  const leaveMap = await location.watch(() => {});
  expect(browser.searches).toBe(withMap);
  browser.find();
  expect(record).toHaveBeenCalledOnce();
  leaveMap();
  vi.advanceTimersByTime(14_000);
  expect(browser.searches).toBe(later);
  await location.updates.stop('recording');
});

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

const CODE = readFileSync(join(import.meta.dirname, '../public/service-worker.js'), 'utf8');
const ORIGIN = 'https://scarrowden.example';
const PAGE = { mode: 'navigate', path: '/map' };

/** The files in the browser's caches, by cache name and address. */
let kept: Map<string, Map<string, string>>;
let online: (path: string) => Promise<Response>;

const answer = (text?: string) => (text === undefined ? undefined : new Response(text));
const caches = {
  keys: async () => [...kept.keys()],
  delete: async (name: string) => kept.delete(name),
  match: async (path: string) => answer([...kept.values()].find((files) => files.has(path))?.get(path)),
  async open(name: string) {
    const files = kept.get(name) ?? new Map<string, string>();
    kept.set(name, files);
    return {
      match: async (path: string) => answer(files.get(path)),
      add: async ({ path }: { path: string }) => files.set(path, await (await online(path)).text()),
    };
  },
};

/**
 * Publishes a new build and installs it in the browser. Returns a function that requests a file of the app.
 */
async function install(version: string) {
  const files = ['/', `/Map-${version.repeat(32)}.js`];
  online = async (path) => new Response(`${path} of ${version}`);
  const listeners: Record<string, (event: object) => void> = {};
  runInNewContext(CODE, {
    caches,
    URL,
    setTimeout,
    fetch: ({ path }: { path: string }) => online(path),
    Request: class {
      constructor(public path: string) {}
    },
    importScripts() {},
    APP_FILES: { version, files },
    self: {
      location: { origin: ORIGIN },
      clients: { claim() {} },
      skipWaiting() {},
      addEventListener: (name: string, listener: (event: object) => void) => {
        listeners[name] = listener;
      },
    },
  });
  for (const step of ['install', 'activate']) {
    await new Promise((resolve) => listeners[step]!({ waitUntil: resolve }));
  }
  return async ({ path, mode = 'no-cors' }: { path: string; mode?: string }) => {
    const request = { path, mode, method: 'GET', url: ORIGIN + path };
    const reply = await new Promise<Response>((respondWith) => listeners.fetch!({ request, respondWith }));
    return reply.text();
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  kept = new Map();
});
afterEach(() => vi.useRealTimers());

it.each([
  ['dead', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['silent', () => new Promise<Response>(() => {})],
  [
    'cut off half-way',
    async () => new Response(new ReadableStream({ start: (page) => page.error(new TypeError('Lost')) })),
  ],
  ['led to a gateway that fails', async () => new Response('Bad gateway', { status: 502 })],
])('the app opens on a line that is %s', async (_, line) => {
  const ask = await install('a');
  expect(await ask(PAGE)).toBe('/map of a');
  online = line;
  const page = ask(PAGE);
  await vi.advanceTimersByTimeAsync(4000);
  expect(await page).toBe('/ of a');
});

it('a page that is open when a new build comes still finds its other screens', async () => {
  await install('a');
  const ask = await install('b');
  online = async () => new Response('Not found', { status: 404 });
  const screen = (version: string) => ask({ path: `/Map-${version.repeat(32)}.js` });
  expect([await screen('a'), await screen('b')]).toEqual([
    `/Map-${'a'.repeat(32)}.js of a`,
    `/Map-${'b'.repeat(32)}.js of b`,
  ]);
  await install('c');
  expect([...kept.keys()]).toEqual(['app-b', 'app-c']);
});

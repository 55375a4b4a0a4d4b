// Keeps the app's own files in the browser, so that it opens without a connection as it does on a phone. The build
// writes app-files.js; a new build has another version there, and so brings a new worker.
/* global self, caches, fetch, importScripts, Request, APP_FILES */
importScripts('/app-files.js');

const CACHE = `app-${APP_FILES.version}`;
const kept = new Set(APP_FILES.files);

self.addEventListener('install', (event) => {
  self.skipWaiting();
  // One after another: whoever has just opened the app on a weak line wants the screens first.
  const keep = async () => {
    const cache = await caches.open(CACHE);
    for (const file of APP_FILES.files) await cache.add(new Request(file, { priority: 'low' }));
  };
  event.waitUntil(keep());
});

self.addEventListener('activate', (event) => {
  const removeOld = async () => {
    const old = (await caches.keys()).filter((name) => name.startsWith('app-') && name !== CACHE);
    // The last build stays: a page of it may be open, and loads its other screens once they are opened.
    await Promise.all(old.slice(0, -1).map((name) => caches.delete(name)));
    await self.clients.claim();
  };
  event.waitUntil(removeOld());
});

/** On a line that is there and doesn't answer, a browser waits for many minutes. */
const MAX_WAIT_MS = 4000;

const fromCache = async (address) => (await caches.open(CACHE)).match(address);

async function openPage(request) {
  const page = fetch(request);
  const late = new Promise((resolve) => setTimeout(resolve, MAX_WAIT_MS));
  const answer = await Promise.race([page, late]).catch(() => undefined);
  // An error on the way to the service is no page of the app.
  return answer?.status < 500 ? answer : ((await fromCache('/')) ?? page);
}

/** A name with a fingerprint belongs to one build, which needn't be the newest. */
const FINGERPRINT = /[.-][0-9a-f]{32}\./;

const openFile = async (request, pathname) =>
  (await fromCache(pathname)) ?? (await caches.match(pathname)) ?? fetch(request);

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (request.method !== 'GET' || origin !== self.location.origin) return;
  if (request.mode === 'navigate') {
    // Every address of the app is the same page. Online it comes fresh, with the names of the newest files.
    if (pathname.startsWith('/api/')) return;
    event.respondWith(openPage(request));
  } else if (kept.has(pathname) || FINGERPRINT.test(pathname)) {
    event.respondWith(openFile(request, pathname));
  }
});

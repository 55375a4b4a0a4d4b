// Caches the app's files in the browser, so that the app also opens offline, as it does on a phone. Each build
// writes a new version into app-files.js. When that file has changed, the browser installs this worker again.
/* global self, caches, fetch, importScripts, Request, APP_FILES */
importScripts('/app-files.js');

const CACHE = `app-${APP_FILES.version}`;
const kept = new Set(APP_FILES.files);

self.addEventListener('install', (event) => {
  self.skipWaiting();
  // Load one file at a time, to leave a weak connection to the screens that the user opens meanwhile.
  const keep = async () => {
    const cache = await caches.open(CACHE);
    for (const file of APP_FILES.files) await cache.add(new Request(file, { priority: 'low' }));
  };
  event.waitUntil(keep());
});

self.addEventListener('activate', (event) => {
  const removeOld = async () => {
    const old = (await caches.keys()).filter((name) => name.startsWith('app-') && name !== CACHE);
    // Keep the previous build: one of its pages may still be open, and may need further screens.
    await Promise.all(old.slice(0, -1).map((name) => caches.delete(name)));
    await self.clients.claim();
  };
  event.waitUntil(removeOld());
});

/** After this time, the cached page is shown. On a silent connection, a browser would wait for minutes. */
const MAX_WAIT_MS = 4000;

const fromCache = async (address) => (await caches.open(CACHE)).match(address);

/** Waits for the whole page. If the signal is lost half-way, the browser would show an empty one. */
async function loadPage(request) {
  const answer = await fetch(request);
  await answer.clone().blob();
  return answer;
}

async function openPage(request) {
  const page = loadPage(request);
  const late = new Promise((resolve) => setTimeout(resolve, MAX_WAIT_MS));
  const answer = await Promise.race([page, late]).catch(() => undefined);
  // A server error may come from a proxy on the way. Show the cached page instead.
  return answer?.status < 500 ? answer : ((await fromCache('/')) ?? page);
}

/** A file with a hash in its name belongs to one build, perhaps not the newest one. It never changes. */
const FINGERPRINT = /[.-][0-9a-f]{32}\./;

const openFile = async (request, pathname) =>
  (await fromCache(pathname)) ?? (await caches.match(pathname)) ?? fetch(request);

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (request.method !== 'GET' || origin !== self.location.origin) return;
  if (request.mode === 'navigate') {
    // All addresses of the app have the same page. Online it is loaded anew, since it names the newest files.
    if (pathname.startsWith('/api/')) return;
    event.respondWith(openPage(request));
  } else if (kept.has(pathname) || FINGERPRINT.test(pathname)) {
    event.respondWith(openFile(request, pathname));
  }
});

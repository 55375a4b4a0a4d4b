import type { RequestTransformFunction } from 'maplibre-gl';
import { storedFile } from './offlinePacks.web';

export type MapLibrary = typeof import('maplibre-gl');

const STORED = 'stored:';

/** Makes the map load the files of saved areas from storage, and all others over the network. */
export const requestStoredFirst: RequestTransformFunction = async (address) => ({
  url: (await storedFile(address)) ? `${STORED}//${address}` : address,
});

const RETRY_DELAY_MS = 3000;

/** Retries until the part has loaded, since the connection may be weak. */
const loadWithRetries = <Part>(loadPart: () => Promise<Part>): Promise<Part> =>
  loadPart().catch(async () => {
    await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS));
    return loadWithRetries(loadPart);
  });

const loadStyles = () =>
  new Promise((onload, onerror) => {
    const href = '/maplibre/maplibre-gl.css';
    document.head.append(
      Object.assign(document.createElement('link'), { rel: 'stylesheet', href, onload, onerror }),
    );
  });

/** Loads the map's worker. MapLibre itself would try only once, and after a failure the map stays empty. */
async function loadWorker(): Promise<string> {
  const reply = await fetch('/maplibre/maplibre-gl-worker.mjs');
  if (!reply.ok) throw new Error('The worker of the map could not be loaded.');
  return URL.createObjectURL(await reply.blob());
}

async function load(): Promise<MapLibrary> {
  const [library, worker] = await Promise.all([
    loadWithRetries(() => import('maplibre-gl')),
    loadWithRetries(loadWorker),
    loadWithRetries(loadStyles),
  ]);
  library.setWorkerUrl(worker);
  library.addProtocol(STORED.slice(0, -1), async ({ url, type }) => {
    const address = url.slice(STORED.length + 2);
    // The area may have been removed since the map asked.
    const file = (await storedFile(address)) ?? (await fetch(address));
    return { data: type === 'json' ? await file.json() : await file.arrayBuffer() };
  });
  return library;
}

let loading: Promise<MapLibrary> | undefined;

/** Loads the map library when the first map is shown. It is as large as the rest of the app. */
export function loadMapLibrary() {
  loading ??= load();
  return loading;
}

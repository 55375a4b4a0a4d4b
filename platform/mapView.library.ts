import type { RequestTransformFunction } from 'maplibre-gl';
import { storedFile } from './offlinePacks.web';

export type MapLibrary = typeof import('maplibre-gl');

const STORED = 'stored:';

/** Hands the files of stored areas to the map, wherever it asks for them; all others come over the network. */
export const requestStoredFirst: RequestTransformFunction = async (address) => ({
  url: (await storedFile(address)) ? `${STORED}//${address}` : address,
});

const loadStyles = () =>
  new Promise((onload, onerror) => {
    const href = '/maplibre/maplibre-gl.css';
    document.head.append(
      Object.assign(document.createElement('link'), { rel: 'stylesheet', href, onload, onerror }),
    );
  });

/** The map by itself asks for it once, and stays empty when it doesn't come. */
async function loadWorker(): Promise<string> {
  const reply = await fetch('/maplibre/maplibre-gl-worker.mjs');
  if (!reply.ok) throw new Error('The worker of the map could not be loaded.');
  return URL.createObjectURL(await reply.blob());
}

async function load(): Promise<MapLibrary> {
  const [library, worker] = await Promise.all([import('maplibre-gl'), loadWorker(), loadStyles()]);
  library.setWorkerUrl(worker);
  library.addProtocol(STORED.slice(0, -1), async ({ url, type }) => {
    const address = url.slice(STORED.length + 2);
    // The area may have been removed since the map asked.
    const file = (await storedFile(address)) ?? (await fetch(address));
    return { data: type === 'json' ? await file.json() : await file.arrayBuffer() };
  });
  return library;
}

const TRY_AGAIN_MS = 3000;

/** On a weak line it may take several tries. */
const keepLoading = (): Promise<MapLibrary> =>
  load().catch(async () => {
    await new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_MS));
    return keepLoading();
  });

let loading: Promise<MapLibrary> | undefined;

/** The map library is as large as the rest of the app; it comes when the first map is shown. */
export function loadMapLibrary() {
  loading ??= keepLoading();
  return loading;
}

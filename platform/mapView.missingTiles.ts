import type { Map as MapLibreMap } from 'maplibre-gl';

interface TileFailure {
  sourceId: string;
  /** Missing when something else has failed. */
  tile?: { tileID: { canonical: { x: number; y: number; z: number } } };
}

/** A line that is there and doesn't answer doesn't tell when it does again. */
const ASK_AGAIN_MS = 10_000;

/**
 * Asks again for tiles that couldn't be had: every few seconds, as soon as there is signal, and whenever it is called.
 * The map by itself takes them for being on their way as long as they are in view.
 */
export function createMissingTiles(map: MapLibreMap): () => void {
  let missing: (() => void)[] = [];
  map.on('error', (event) => {
    const { sourceId, tile } = event as unknown as TileFailure;
    if (!tile) return;
    const { canonical } = tile.tileID;
    missing.push(() => map.getSource(sourceId) && map.refreshTiles(sourceId, [canonical]));
  });
  function askAgain() {
    const asked = missing;
    missing = [];
    for (const ask of asked) ask();
  }
  addEventListener('online', askAgain);
  const timer = setInterval(() => navigator.onLine && askAgain(), ASK_AGAIN_MS);
  map.once('remove', () => {
    removeEventListener('online', askAgain);
    clearInterval(timer);
  });
  return askAgain;
}

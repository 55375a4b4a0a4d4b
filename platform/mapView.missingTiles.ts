import type { Map as MapLibreMap } from 'maplibre-gl';

interface TileFailure {
  sourceId: string;
  /** Missing if the error isn't about a tile. */
  tile?: { tileID: { canonical: { x: number; y: number; z: number } }; texture?: unknown; state: string };
}

/** A connection can stop responding without going offline. No event tells when it works again. */
const RETRY_INTERVAL_MS = 10_000;

/**
 * Retries tiles that have failed to load: every few seconds, when the browser is online again, and when the
 * returned function is called. MapLibre itself doesn't retry a tile while it is in view.
 */
export function retryMissingTiles(map: MapLibreMap): () => void {
  let missing: (() => void)[] = [];
  map.on('error', (event) => {
    const { sourceId, tile } = event as unknown as TileFailure;
    if (!tile) return;
    const { canonical } = tile.tileID;
    missing.push(() => {
      const source = map.getSource(sourceId);
      if (!source) return;
      map.refreshTiles(sourceId, [canonical]);
      // MapLibre would go on drawing a refreshed tile. If it has no picture yet, that fails, and the whole map
      // turns black.
      if (source.type === 'raster' && !tile.texture) tile.state = 'loading';
    });
  });
  function retry() {
    const asked = missing;
    missing = [];
    for (const ask of asked) ask();
  }
  addEventListener('online', retry);
  const timer = setInterval(() => navigator.onLine && retry(), RETRY_INTERVAL_MS);
  map.once('remove', () => {
    removeEventListener('online', retry);
    clearInterval(timer);
  });
  return retry;
}

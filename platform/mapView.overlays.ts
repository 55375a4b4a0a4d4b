import type { Feature } from 'geojson';
import type { AddLayerObject, GeoJSONSource, Map as MapLibreMap } from 'maplibre-gl';
import type { MapSourceProps } from './mapView.types';

/** Features per update. They are copied to the map's worker, and too many at once would block the screen. */
const FEATURES_PER_UPDATE = 800;

const EMPTY = { type: 'FeatureCollection' as const, features: [] };

/** Updates the features of one source in several pieces. The features that were set last win. */
function createFeed(source: GeoJSONSource, isOnMap: () => boolean) {
  const drawn = new Map<Feature, number>();
  let wanted = new Set<Feature>();
  let lastId = 0;
  let isRunning = false;

  function nextPiece() {
    const fresh: Feature[] = [];
    for (const feature of wanted) {
      if (!drawn.has(feature)) fresh.push(feature);
      if (fresh.length === FEATURES_PER_UPDATE) break;
    }
    // Old features are removed with the last piece, so that nothing flickers.
    const old =
      fresh.length < FEATURES_PER_UPDATE ? [...drawn.keys()].filter((feature) => !wanted.has(feature)) : [];
    return { fresh, old };
  }

  async function run() {
    for (let { fresh, old } = nextPiece(); fresh.length + old.length > 0; { fresh, old } = nextPiece()) {
      const remove = old.map((feature) => drawn.get(feature)!);
      for (const feature of old) drawn.delete(feature);
      const add = fresh.map((feature) => {
        drawn.set(feature, ++lastId);
        return { ...feature, id: lastId };
      });
      await source.updateData({ remove, add });
      if (!isOnMap()) return;
    }
    isRunning = false;
  }

  return (features: Feature[]) => {
    wanted = new Set(features);
    if (isRunning) return;
    isRunning = true;
    void run();
  };
}

/** Keeps the app's own sources. A new style removes them from the map, so they are then added again. */
export function createOverlays(order: readonly string[] = []) {
  const sources = new Map<string, MapSourceProps>();
  const feeds = new Map<string, ReturnType<typeof createFeed>>();
  let map: MapLibreMap | undefined;

  /** The lowest layer on the map that belongs above the source. */
  function layerAbove(id: string): string | undefined {
    const place = order.indexOf(id);
    if (place < 0) return undefined;
    const below = new Set(order.slice(0, place + 1));
    const higher = [...sources.values()].filter((other) => !below.has(other.id));
    const ids = new Set(higher.flatMap(({ layers }) => layers.map((layer) => layer.id)));
    return map!.getLayersOrder().find((layer) => ids.has(layer));
  }

  function addLayers({ id: source, layers }: MapSourceProps, beforeId = layerAbove(source)) {
    for (const layer of layers) map!.addLayer({ ...layer, source } as AddLayerObject, beforeId);
  }

  function removeLayers({ layers }: MapSourceProps) {
    for (const { id } of layers) if (map!.getLayer(id)) map!.removeLayer(id);
  }

  function add(props: MapSourceProps) {
    const { id, layers, onPress, data, ...specification } = props;
    map!.addSource(id, { type: 'geojson', ...specification, data: EMPTY });
    const source = map!.getSource<GeoJSONSource>(id)!;
    const feed = createFeed(source, () => map?.getSource(id) === source);
    feeds.set(id, feed);
    feed(data.features);
    addLayers(props);
  }

  return {
    /** Draws the sources on a map whose style has just loaded. */
    drawOn(loaded: MapLibreMap) {
      map = loaded;
      for (const source of sources.values()) add(source);
    },
    /** Call this before the style changes: nothing can be drawn until the new one has loaded. */
    pause() {
      map = undefined;
    },
    show(source: MapSourceProps) {
      const before = sources.get(source.id);
      sources.set(source.id, source);
      if (!map) return;
      if (!before) return add(source);
      if (source.data !== before.data) feeds.get(source.id)!(source.data.features);
      if (source.layers === before.layers) return;
      if (JSON.stringify(source.layers) === JSON.stringify(before.layers)) return;
      const drawn = map.getLayersOrder();
      const last = drawn.indexOf(before.layers.at(-1)?.id ?? '');
      const next = last < 0 ? undefined : drawn[last + 1];
      removeLayers(before);
      addLayers(source, next);
    },
    hide(id: string) {
      const source = sources.get(id);
      sources.delete(id);
      feeds.delete(id);
      if (!map || !source) return;
      removeLayers(source);
      map.removeSource(id);
    },
    /** The sources that can be pressed, topmost first. */
    pressable() {
      const placeOf = (id: string) => (order.includes(id) ? order.indexOf(id) : order.length);
      return [...sources.values()]
        .filter(({ onPress, data }) => onPress && data.features.length > 0)
        .reverse()
        .sort((a, b) => placeOf(b.id) - placeOf(a.id));
    },
  };
}

export type Overlays = ReturnType<typeof createOverlays>;

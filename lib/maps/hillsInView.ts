import type { Feature, FeatureCollection, Point } from 'geojson';
import { isFellSummited } from '@/lib/hills/summitKeys';
import { fellMatchesClassification, getFeatureLayerClassTokens } from './catalogue';
import type { MapFellFeature, MapFellFeatureCollection } from './features';
import type { Bounds } from './geo';
import { NATIVE_FELL_TIERS } from './labelStyles';
import { buildGeoPointIndex, queryGeoPointIndex } from './pointIndex';
import { dedupePointFeatures } from './points';

/** From here on the smallest hills of all are drawn too. */
export const TUMP_MIN_ZOOM = 12.5;

export const TOPS: readonly string[] = ['munrotop', 'corbetttop', 'grahamtop', 'donaldtop'];

export type SummitMode = 'all' | 'remaining' | 'summited';

interface View {
  bounds: Bounds;
  zoom: number;
}

const collection = (features: Feature[]): FeatureCollection => ({ type: 'FeatureCollection', features });

/** The zoom from which a hill is drawn. */
function firstZoom(metres: number, isTop: boolean): number {
  const tier = NATIVE_FELL_TIERS.find(
    ({ topsOnly, minH, maxH }) => topsOnly === isTop && metres <= maxH && (metres > minH || minH === 0),
  );
  return tier?.minzoom ?? 0;
}

/** What the map draws of a hill, and the key to the rest. */
const pointOf = (hill: MapFellFeature, more: Record<string, unknown>): Feature<Point> => {
  const { slug, name, metres } = hill.properties;
  return { type: 'Feature', geometry: hill.geometry, properties: { slug, name, metres, ...more } };
};

/**
 * Picks the hills of a view out of the catalogue. A hill is the same object for as long as it is drawn alike, which is
 * how the map tells what has changed.
 */
export function createHillView({ features }: MapFellFeatureCollection) {
  const index = buildGeoPointIndex(features);
  let hidden: ReadonlySet<string> = new Set();
  let drawn = new WeakMap<MapFellFeature, Feature | null>();
  const tumps = new WeakMap<MapFellFeature, Feature>();
  let summits: ReadonlySet<string> | null = null;
  let progress = new WeakMap<MapFellFeature, Feature>();

  const inside = ([west, south, east, north]: Bounds) =>
    queryGeoPointIndex(index, [west, south], [east, north]);
  const unrepeated = (found: Feature[]) =>
    collection(dedupePointFeatures(found as Feature<Point>[], { decimals: 4 }));

  function draw(hill: MapFellFeature): Feature | null {
    const { tumpOnly, class2, class3 } = hill.properties;
    const lists = getFeatureLayerClassTokens(hill).filter((list) => !hidden.has(list));
    if (lists.length === 0 || tumpOnly) return null;
    const shown = (list: unknown) => (typeof list === 'string' && lists.includes(list) ? list : '');
    return pointOf(hill, { displayClass: lists[0], class2: shown(class2), class3: shown(class3) });
  }

  return {
    /** Hills of the lists that aren't hidden, as far as they are drawn at this zoom or at the next. */
    shown({ bounds, zoom }: View, hiddenLists: ReadonlySet<string>): FeatureCollection {
      if (hiddenLists !== hidden) drawn = new WeakMap();
      hidden = hiddenLists;
      const found: Feature[] = [];
      for (const hill of inside(bounds)) {
        let point = drawn.get(hill);
        if (point === undefined) {
          point = draw(hill);
          drawn.set(hill, point);
        }
        if (!point) continue;
        const { metres, displayClass } = point.properties!;
        if (firstZoom(metres, TOPS.includes(displayClass)) <= zoom + 1) found.push(point);
      }
      return unrepeated(found);
    },
    /** The smallest hills, whatever lists are shown. */
    tumps({ bounds, zoom }: View): FeatureCollection {
      if (zoom < TUMP_MIN_ZOOM) return collection([]);
      const found = inside(bounds).filter(({ properties }) => properties.tumpOnly === true);
      return unrepeated(
        found.map((hill) => {
          const point = tumps.get(hill) ?? pointOf(hill, {});
          tumps.set(hill, point);
          return point;
        }),
      );
    },
    /** The hills of one list with what the user has climbed of it. */
    progress(
      { bounds }: View,
      list: string,
      mode: SummitMode,
      summited: ReadonlySet<string> | null,
    ): FeatureCollection {
      if (summited !== summits) progress = new WeakMap();
      summits = summited;
      const found = inside(bounds)
        .filter((hill) => fellMatchesClassification(hill, list))
        .map((hill) => {
          const isSummited = isFellSummited(hill.properties, summited);
          const point =
            progress.get(hill) ??
            pointOf(hill, {
              displayClass: getFeatureLayerClassTokens(hill)[0],
              progress_status: isSummited ? 'summited' : 'remaining',
            });
          progress.set(hill, point);
          return point;
        });
      return unrepeated(
        found.filter(({ properties }) => mode === 'all' || properties?.progress_status === mode),
      );
    },
  };
}

export type HillView = ReturnType<typeof createHillView>;

import type { Feature, FeatureCollection, Point } from 'geojson';
import type { Bounds } from '@/lib/geo';
import { normalizeClassificationInput } from '@/lib/hills/classifications';
import { isInMode, type SummitMode } from '@/lib/hills/summitMode';
import {
  fellMatchesClassification,
  getFeatureLayerClassTokens,
  hillsWithin,
  isHillSummited,
  isRepeated,
} from './catalogue';
import type { MapFellFeature, MapFellFeatureCollection } from './features';
import { NATIVE_FELL_TIERS } from './labelStyles';
import { dedupePointFeatures } from './points';

/** From here on the smallest hills of all are drawn too. */
const TUMP_MIN_ZOOM = 12.5;

export const TOPS: readonly string[] = ['munrotop', 'corbetttop', 'grahamtop', 'donaldtop'];

interface View {
  bounds: Bounds;
  zoom: number;
}

const collection = (features: Feature[]): FeatureCollection => ({ type: 'FeatureCollection', features });

/** The zoom from which a hill of that height is drawn. */
function firstZoom(metres: number): number {
  const tier = NATIVE_FELL_TIERS.find(({ topsOnly, minH }) => !topsOnly && metres > minH);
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
export function createHillView(fells: MapFellFeatureCollection) {
  let hidden: ReadonlySet<string> = new Set();
  let drawn = new WeakMap<MapFellFeature, Feature<Point> | null>();
  const tumps = new WeakMap<MapFellFeature, Feature<Point>>();
  let summits: ReadonlySet<string> | null = null;
  let progress = new WeakMap<MapFellFeature, Feature<Point>>();

  /** Few hills are in the catalogue twice, and comparing all of them would hold up every move of the map. */
  const drawOnce = (hills: MapFellFeature[], pointFor: (hill: MapFellFeature) => Feature<Point> | null) => {
    const single: Feature<Point>[] = [];
    const twins: Feature<Point>[] = [];
    for (const hill of hills) {
      const point = pointFor(hill);
      if (point) (isRepeated(hill) ? twins : single).push(point);
    }
    return collection([...single, ...dedupePointFeatures(twins, 4)]);
  };

  function draw(hill: MapFellFeature): Feature<Point> | null {
    const { tumpOnly, class2, class3 } = hill.properties;
    const lists = getFeatureLayerClassTokens(hill).filter((list) => !hidden.has(list));
    if (lists.length === 0 || tumpOnly) return null;
    const shown = (value: unknown) => {
      const list = normalizeClassificationInput(value);
      return lists.includes(list) ? list : '';
    };
    return pointOf(hill, { displayClass: lists[0], class2: shown(class2), class3: shown(class3) });
  }

  return {
    /** Hills of the lists that aren't hidden, as far as they are drawn at this zoom or at the next. */
    shown({ bounds, zoom }: View, hiddenLists: ReadonlySet<string>): FeatureCollection {
      if (hiddenLists !== hidden) drawn = new WeakMap();
      hidden = hiddenLists;
      return drawOnce(hillsWithin(fells, bounds), (hill) => {
        // Tops come last of all; everything else goes by its height.
        if (firstZoom(Number(hill.properties.metres)) > zoom + 1) return null;
        let point = drawn.get(hill);
        if (point === undefined) {
          point = draw(hill);
          drawn.set(hill, point);
        }
        return point;
      });
    },
    /** The smallest hills, whatever lists are shown. */
    tumps({ bounds, zoom }: View): FeatureCollection {
      if (zoom < TUMP_MIN_ZOOM) return collection([]);
      return drawOnce(hillsWithin(fells, bounds), (hill) => {
        if (hill.properties.tumpOnly !== true) return null;
        const point = tumps.get(hill) ?? pointOf(hill, {});
        tumps.set(hill, point);
        return point;
      });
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
      return drawOnce(hillsWithin(fells, bounds), (hill) => {
        if (!fellMatchesClassification(hill, list)) return null;
        const isSummited = isHillSummited(hill, summited);
        if (!isInMode(mode, isSummited)) return null;
        const [displayClass] = getFeatureLayerClassTokens(hill);
        const progress_status: SummitMode = isSummited ? 'summited' : 'remaining';
        const point = progress.get(hill) ?? pointOf(hill, { displayClass, progress_status });
        progress.set(hill, point);
        return point;
      });
    },
  };
}

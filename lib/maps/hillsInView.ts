import type { Feature, FeatureCollection, Point } from 'geojson';
import type { Bounds } from '@/lib/geo';
import { normalizeClassificationInput } from '@/lib/hills/classifications';
import { matchesSummitMode, type SummitMode } from '@/lib/hills/summitMode';
import {
  fellMatchesClassification,
  getFeatureLayerClassTokens,
  hillsWithin,
  isDuplicateHill,
  isHillSummited,
} from './catalogue';
import type { MapFellFeature, MapFellFeatureCollection } from './features';
import { NATIVE_FELL_TIERS } from './labelStyles';
import { dedupePointFeatures } from './points';

/** From this zoom on, the map also gets the smallest hills, the Tumps. */
const TUMP_MIN_ZOOM = 12.5;

export const TOPS: readonly string[] = ['munrotop', 'corbetttop', 'grahamtop', 'donaldtop'];

interface View {
  bounds: Bounds;
  zoom: number;
}

const collection = (features: Feature[]): FeatureCollection => ({ type: 'FeatureCollection', features });

/** The zoom from which a hill of this height is drawn. */
function firstZoom(metres: number): number {
  const tier = NATIVE_FELL_TIERS.find(({ topsOnly, minH }) => !topsOnly && metres > minH);
  return tier?.minzoom ?? 0;
}

/** The map feature for a hill. It has only what the map draws, and the slug to find the rest. */
const pointOf = (hill: MapFellFeature, more: Record<string, unknown>): Feature<Point> => {
  const { slug, name, metres } = hill.properties;
  return { type: 'Feature', geometry: hill.geometry, properties: { slug, name, metres, ...more } };
};

/**
 * Selects the hills to draw in a view. A hill keeps the same feature object as long as its look doesn't change, because
 * the map compares objects to see what has changed.
 */
export function createHillView(fells: MapFellFeatureCollection) {
  let hidden: ReadonlySet<string> = new Set();
  let drawn = new WeakMap<MapFellFeature, Feature<Point> | null>();
  const tumps = new WeakMap<MapFellFeature, Feature<Point>>();
  let summits: ReadonlySet<string> | null = null;
  let progress = new WeakMap<MapFellFeature, Feature<Point>>();

  /**
   * Draws repeated hills only once. It compares just the few hills that are known to be repeated, because comparing all
   * of them would slow down every move of the map.
   */
  const drawOnce = (hills: MapFellFeature[], pointFor: (hill: MapFellFeature) => Feature<Point> | null) => {
    const single: Feature<Point>[] = [];
    const twins: Feature<Point>[] = [];
    for (const hill of hills) {
      const point = pointFor(hill);
      if (point) (isDuplicateHill(hill) ? twins : single).push(point);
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
    /** The hills on visible lists that are drawn at this zoom level or the next. */
    shown({ bounds, zoom }: View, hiddenLists: ReadonlySet<string>): FeatureCollection {
      if (hiddenLists !== hidden) drawn = new WeakMap();
      hidden = hiddenLists;
      return drawOnce(hillsWithin(fells, bounds), (hill) => {
        // Skip hills that are too low for this zoom. Tops appear even later, but their map layer takes care of that.
        if (firstZoom(Number(hill.properties.metres)) > zoom + 1) return null;
        let point = drawn.get(hill);
        if (point === undefined) {
          point = draw(hill);
          drawn.set(hill, point);
        }
        return point;
      });
    },
    /** The smallest hills. Hidden lists make no difference to them. */
    tumps({ bounds, zoom }: View): FeatureCollection {
      if (zoom < TUMP_MIN_ZOOM) return collection([]);
      return drawOnce(hillsWithin(fells, bounds), (hill) => {
        if (hill.properties.tumpOnly !== true) return null;
        const point = tumps.get(hill) ?? pointOf(hill, {});
        tumps.set(hill, point);
        return point;
      });
    },
    /** The hills of one list, each marked as climbed or not. */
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
        if (!matchesSummitMode(mode, isSummited)) return null;
        const [displayClass] = getFeatureLayerClassTokens(hill);
        const progress_status: SummitMode = isSummited ? 'summited' : 'remaining';
        const point = progress.get(hill) ?? pointOf(hill, { displayClass, progress_status });
        progress.set(hill, point);
        return point;
      });
    },
  };
}

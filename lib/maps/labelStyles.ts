/** The look of hill marks, of hill and water labels, and of the direction arrows on routes. */

export const SCARROWDEN_FELL_LABEL_STYLE = {
  textColor: '#2e2e2e',
  textHaloColor: '#f5f0e8',
  textHaloWidth: 1.5,
} as const;

export const SCARROWDEN_SATELLITE_FELL_LABEL_STYLE = {
  textColor: '#f1f5f9',
  textHaloColor: 'rgba(0,0,0,0.85)',
  textHaloWidth: 1.5,
} as const;

export const SCARROWDEN_WATER_LABEL_STYLE = {
  textColor: '#3f7892',
  textHaloColor: '#eef5f4',
  textHaloWidth: 1.1,
  textOpacity: 1,
} as const;

export const SCARROWDEN_ROUTE_DIRECTION_ARROW = Object.freeze({
  /** Sent to the service, so that it draws the same arrow in its pictures of routes. */
  contract: 'open-chevron-v1',
  nativeGlyph: '>',
  nativeTextSize: 14,
  nativeSpacing: 64,
  nativeColor: '#f8fafc',
  nativeHaloColor: 'rgba(17,24,39,0.92)',
  nativeHaloWidth: 1,
  opacity: 1,
});

export const NATIVE_CAIRN_ICON_SOURCE_PX = 114;
export const NATIVE_CAIRN_ICON_SCALE = 0.36;
export const FELL_WAYPOINT_RING_GAP_PX = 8;
export const FELL_WAYPOINT_BACKPLATE_COLOR = '#0f172a';

/** A range of heights. Its hills have marks and labels of the same size, which appear at the same zoom. */
export interface NativeFellTier {
  id: string;
  minzoom: number;
  /** The hills are higher than this, in metres. */
  minH: number;
  /** The hills are at most this high, in metres. */
  maxH: number;
  /** Scale factor of the mark. */
  sz: number;
  /** Text size of the label. */
  tsz: number;
  textMinzoom: number;
  /** True for the tier of subsidiary tops. All other tiers leave them out. */
  topsOnly: boolean;
  /** Distance between the mark's centre and the label below it, in ems. */
  toff: number;
}

const markerPx = (size: number) => NATIVE_CAIRN_ICON_SOURCE_PX * size * NATIVE_CAIRN_ICON_SCALE;

/**
 * Returns a function that creates tiers. `markPx` gives a mark's size in pixels for its scale factor, so that the label
 * can be placed just below the mark.
 */
export const tiersWithMarks =
  (markPx: (size: number) => number) =>
  (
    id: string,
    minzoom: number,
    [minH, maxH]: [number, number],
    sz: number,
    tsz: number,
    textMinzoom: number,
    topsOnly = false,
  ): NativeFellTier => {
    const toff = Math.round((markPx(sz) / 2 / tsz + 0.45) * 100) / 100;
    return { id, minzoom, minH, maxH, sz, tsz, textMinzoom, topsOnly, toff };
  };

const tier = tiersWithMarks(markerPx);

export const NATIVE_FELL_TIERS: readonly NativeFellTier[] = [
  tier('tx', 7, [1100, 9999], 0.94, 12, 9),
  tier('t0', 8, [1000, 1100], 0.88, 12, 10),
  tier('t1', 9, [930, 1000], 0.88, 12, 10),
  tier('t2', 10, [850, 930], 0.76, 11, 11),
  tier('t3', 11, [750, 850], 0.68, 11, 12),
  tier('t4', 12, [600, 750], 0.61, 10, 12.5),
  tier('t5', 12, [400, 600], 0.54, 10, 13),
  tier('t6', 12, [0, 400], 0.47, 10, 14),
  tier('t7', 14, [0, 9999], 0.44, 9, 15, true),
];

const LARGEST_MARK = 0.94;

/** Diameter of the ring around a waypoint's hill mark. */
export function getFellWaypointRingSize(size: number): number {
  const usable = Number.isFinite(size) && size > 0 ? size : LARGEST_MARK;
  return Math.round(markerPx(usable)) + FELL_WAYPOINT_RING_GAP_PX;
}

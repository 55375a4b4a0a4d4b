import { type Bounds, estimateOfflineBoundsAreaKm } from '@/lib/geo';
import { REGION_BOUNDS } from '@/lib/hills/regions';

export interface OfflineRegionPreset {
  /** The region's key in `REGION_BOUNDS`. */
  id: string;
  label: string;
  description: string;
  estimate: string;
}

const preset = (id: string, label: string): OfflineRegionPreset => ({
  id,
  label,
  description: 'Includes an outer 8 km approach buffer',
  estimate: 'Size varies',
});

export const OFFLINE_REGION_PRESETS: readonly OfflineRegionPreset[] = [
  preset('lake-district', 'Lake District'),
  preset('peak-district', 'Peak District'),
  preset('yorkshire-dales-and-moors', 'Yorkshire Dales & Moors'),
  preset('snowdonia', 'Eryri (Snowdonia)'),
  preset('cairngorms', 'Cairngorms'),
  preset('loch-lomond', 'Loch Lomond & The Trossachs'),
  preset('mourne-mountains', 'Mourne Mountains'),
  preset('wicklow-midlands', 'Wicklow Mountains'),
];

export const OFFLINE_MIN_ZOOM = 7;

/** Each further zoom level takes many more tiles, so larger areas stop at a lower zoom. */
export function chooseOfflineMaxZoom(bounds: Bounds): number {
  const { maxSideKm, areaKm2 } = estimateOfflineBoundsAreaKm(bounds);
  if (maxSideKm > 210 || areaKm2 > 30_000) return 12;
  return maxSideKm > 150 || areaKm2 > 15_000 ? 13 : 14;
}

const BUFFER_KM = 8;
const KM_PER_DEGREE = 111;
const LARGE_KM = 95;

/** A region's bounds, widened to include the roads and car parks around it, and whether the region is a large one. */
export function offlineRegion(id: string): { bounds: Bounds; isLarge: boolean } | null {
  const box = REGION_BOUNDS.get(id);
  if (!box) return null;
  const [[west, south], [east, north]] = [box.sw, box.ne];
  const high = BUFFER_KM / KM_PER_DEGREE;
  const wide = high / Math.cos((((south + north) / 2) * Math.PI) / 180);
  return {
    bounds: [west - wide, south - high, east + wide, north + high],
    isLarge: estimateOfflineBoundsAreaKm([west, south, east, north]).maxSideKm > LARGE_KM,
  };
}

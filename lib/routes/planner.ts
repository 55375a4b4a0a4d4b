import type { LatLng } from '@/lib/geo';
import type { FellClassificationFlags } from '@/lib/hills/classifications';

/** A point of the route being planned; one at a hill carries the hill's lists. */
export interface RouteWaypoint extends LatLng, FellClassificationFlags {
  id: string;
  name: string;
  /** How the leg that arrives here runs: along paths or straight. */
  routingMode?: 'magnet' | 'direct';
  isFell?: boolean;
  /** Metres. */
  fellHeight?: number;
  classification?: string;
  fellId?: string | number;
  slug?: string;
}

/** The planned line in figures: metres and seconds. */
export interface RouteStats {
  distance: number;
  duration: number;
  ascent: number;
  descent: number;
  difficulty: string;
  /** Heights along the line. */
  elevationProfile?: number[];
  elevationUnavailable?: true;
  /** Heights before a closing leg whose own heights are still to come. */
  pendingLoopBaseProfile?: number[];
}

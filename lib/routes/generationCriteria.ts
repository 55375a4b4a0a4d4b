import type { LatLng } from '@/lib/maps/geo';
import type { RoutePriority } from './plannerState';
import type { PlannerActivityType } from './routeFigures';

/** Where a generated route is to begin, or what it is to lead to. */
export interface AutoRoutePoint extends LatLng {
  name: string;
  isFell?: true;
  /** Metres. */
  fellHeight?: number;
  fellSlug?: string;
  fellFact?: string;
  fellClassification?: { key: string; label: string; slug: string; color: string };
}

export interface AutoRouteCriteria {
  start: AutoRoutePoint | null;
  destination: AutoRoutePoint | null;
  mode: 'loop' | 'point-to-point';
  targetDistanceKm: number;
  activityType: PlannerActivityType;
  routePriority: Exclude<RoutePriority, 'shortest'>;
  terrainPreference: 'fell' | 'low-level';
  startSource: 'parking' | 'bus';
}

const pointKey = (point: AutoRoutePoint | null) => {
  if (!point) return null;
  const { lat, lng, name, isFell, fellHeight, fellSlug, fellFact, fellClassification: list } = point;
  return [
    lat,
    lng,
    name,
    isFell,
    fellHeight,
    fellSlug,
    fellFact,
    list && [list.key, list.label, list.slug, list.color],
  ];
};

/** Names one set of criteria: results are good for these and no others. */
export const autoRouteGenerationKey = (criteria: AutoRouteCriteria): string =>
  JSON.stringify([
    pointKey(criteria.start),
    pointKey(criteria.destination),
    criteria.mode,
    criteria.targetDistanceKm,
    criteria.activityType,
    criteria.routePriority,
    criteria.terrainPreference,
    criteria.startSource,
  ]);

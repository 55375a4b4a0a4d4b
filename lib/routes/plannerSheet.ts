import { roundHalfUp } from '@/lib/ui/format';

interface Room {
  width: number;
  height: number;
  /** Height of the phone's status bar. */
  top: number;
}

const within = (least: number, value: number, max: number) => Math.min(max, Math.max(least, value));

/** The sheet's position over the map: its top edge and, if the map is visible beside it, its right edge. */
export interface PlannerPlace {
  top: number;
  right: number | null;
}

/** The sheet's width if the map is visible beside it, as on a tablet or in a browser window. */
export const PLANNER_WIDTH = 440;

export const isPlannerBesideMap = ({ width, height }: Omit<Room, 'top'>) => width >= 840 && height >= 560;

/** The sheet's normal and expanded heights. A phone in landscape has little room. */
export function plannerSheetHeights({ width, height, top }: Room) {
  const half = roundHalfUp(0.53 * height);
  if (width > height && !isPlannerBesideMap({ width, height })) {
    const collapsed = within(180, half, 260);
    return { collapsed, expanded: Math.max(collapsed, Math.min(280, roundHalfUp(0.6 * height))) };
  }
  const collapsed = within(390, half, 500);
  return {
    collapsed,
    expanded: Math.max(collapsed, Math.min(height - top - 12, roundHalfUp(0.82 * height))),
  };
}

/**
 * What the sheet does when the finger lifts. `dy` is in points, `speed` in points per millisecond; both are positive
 * downwards.
 */
export function releasePlannerSheet(dy: number, speed: number, isExpanded: boolean) {
  if (dy < -45 || speed < -0.55) return 'expand';
  if (dy <= 50 && speed <= 0.5) return 'stay';
  return isExpanded ? 'collapse' : 'close';
}

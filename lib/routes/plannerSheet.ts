import { roundHalfUp } from '@/lib/ui/format';

interface Room {
  width: number;
  height: number;
  /** Taken by the phone's own bar at the top. */
  top: number;
}

const within = (least: number, value: number, most: number) => Math.min(most, Math.max(least, value));

/** Where the sheet lies over the map: its upper edge, and its right one where the map goes on beside it. */
export interface PlannerPlace {
  top: number;
  right: number | null;
}

/** Its width where the map goes on beside it, as it does on a tablet and in a browser's window. */
export const PLANNER_WIDTH = 440;

export const isPlannerBesideMap = ({ width, height }: Omit<Room, 'top'>) => width >= 840 && height >= 560;

/** How high the planner's sheet stands, and how high when it is pulled up. On its side a phone has little room. */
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

/** What becomes of the sheet when the finger lets go of it: points moved and points a millisecond, down positive. */
export function releasePlannerSheet(dy: number, speed: number, isExpanded: boolean) {
  if (dy < -45 || speed < -0.55) return 'expand';
  if (dy <= 50 && speed <= 0.5) return 'stay';
  return isExpanded ? 'collapse' : 'close';
}

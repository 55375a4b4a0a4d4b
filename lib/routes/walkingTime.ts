import { formatDuration } from '@/lib/ui/format';
import { paceOf } from './routeFigures';

const SHORTEST_M = 100;
/** This much ascent adds an hour. */
const CLIMB_PER_HOUR_M = 600;

interface Way {
  /** Metres. */
  distance: number | null;
  ascent: number | null;
  /** Seconds, as recorded or planned. */
  duration: number | null;
  activityType: string | null;
}

function timeText({ distance, ascent, duration }: Way, speedKph: number): string | null {
  if (duration && duration >= 60) return formatDuration(duration, { isRounded: true });
  if (!distance || distance < SHORTEST_M) return null;
  const hours = distance / 1000 / speedKph + (ascent ?? 0) / CLIMB_PER_HOUR_M;
  return `~${formatDuration(hours * 3600, { isRounded: true })}`;
}

/** "2h 5m", or "~2h 5m" if the plan has no time of its own. The estimate includes rests. */
export function plannedTimeText(way: Way): string | null {
  const type = way.activityType?.toLowerCase() ?? '';
  return timeText(way, type.includes('run') ? 7.5 : type.includes('walk') ? 4 : 3.5);
}

/** The same for a route that somebody has shared, but the estimate doesn't include rests. */
export const sharedTimeText = (way: Way): string | null => timeText(way, paceOf(way.activityType).speedKph);

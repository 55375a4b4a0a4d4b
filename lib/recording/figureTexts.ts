import {
  formatDistance,
  formatDuration as formatHours,
  formatMinutes,
  formatThousands,
  roundHalfUp,
} from '@/lib/ui/format';

const SLOWEST_PACE_S = 3600;
const MIN_DISTANCE_FOR_PACE_M = 50;

/** 330 gives "5:30". */
export const formatPace = (secPerKm: number | null): string =>
  secPerKm !== null && secPerKm <= SLOWEST_PACE_S ? formatMinutes(secPerKm) : '—';

/** Seconds per kilometre, or null while the distance is too short to say anything. */
export const averagePace = (elapsedSec: number, distanceM: number): number | null =>
  distanceM > MIN_DISTANCE_FOR_PACE_M ? elapsedSec / (distanceM / 1000) : null;

/** Above 1000, in thousands: "4.2k". */
export const formatSteps = (steps: number): string => formatThousands(steps, 1001);

export const formatMetres = (metres: number | null): string =>
  metres === null ? '—' : `${roundHalfUp(metres)}m`;

/** "+12m"; nothing gained is "+0m". */
export const formatClimb = (metres: number): string => {
  const whole = roundHalfUp(metres);
  return `${whole < 0 ? '' : '+'}${whole}m`;
};

/** A positive descent as "-12m"; nothing lost is "0m". */
export const formatDescent = (metres: number): string => {
  const whole = roundHalfUp(metres);
  return `${whole > 0 ? '-' : ''}${whole}m`;
};

/** "1.50 km" or "850 m". */
export const formatLongDistance = (metres: number): string => formatDistance(metres, { decimals: 2 });

/** "1h 2m" or "2m 05s". */
export const formatDuration = (totalSeconds: number): string =>
  totalSeconds < 3600 ? `${formatMinutes(totalSeconds).replace(':', 'm ')}s` : formatHours(totalSeconds);

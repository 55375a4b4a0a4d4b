import { withOpacity } from './colour';

/** The colours for the data of a walk, the same in every chart. */
export const ACTIVITY_DATA_COLOURS = {
  blue: '#38bdf8',
  mint: '#34d399',
  yellow: '#fbbf24',
  orange: '#f97316',
  red: '#ef4444',
  neutral: '#94a3b8',
} as const;

const { blue, mint, yellow, orange, red } = ACTIVITY_DATA_COLOURS;

export const ASCENT_COLOUR = orange;
export const DESCENT_COLOUR = blue;

/** Heart rate zones. A rate of exactly `maxBpm` is in the next zone. The keys come from the service. */
const ZONES = [
  { key: 'z1', label: 'Z1', minBpm: 0, maxBpm: 120, range: '<120 bpm', colour: blue },
  { key: 'z2', label: 'Z2', minBpm: 120, maxBpm: 140, range: '120–140 bpm', colour: mint },
  { key: 'z3', label: 'Z3', minBpm: 140, maxBpm: 160, range: '140–160 bpm', colour: yellow },
  { key: 'z4', label: 'Z4', minBpm: 160, maxBpm: 175, range: '160–175 bpm', colour: orange },
  { key: 'z5', label: 'Z5', minBpm: 175, maxBpm: 220, range: '>175 bpm', colour: red },
] as const;

export const HEART_RATE_ZONES = ZONES.map((zone) => ({
  ...zone,
  /** For the zone's band behind a chart. */
  background: withOpacity(zone.colour, '0.10'),
}));

export const getHeartRateColour = (bpm: number): string =>
  HEART_RATE_ZONES.find(({ maxBpm }) => bpm < maxBpm)?.colour ?? red;

const DARK = '#111827';
const LIGHT = '#f8fafc';

/** Colours for a kilometre's pace bar and its text. 0 is the fastest kilometre of the walk, 1 the slowest. */
export function getSplitPaceColours(relativePace: number) {
  if (relativePace <= 0.25) return { background: mint, foreground: DARK, opacity: 0.72 };
  if (relativePace <= 0.5) return { background: yellow, foreground: DARK, opacity: 0.72 };
  return { background: relativePace <= 0.75 ? orange : red, foreground: LIGHT, opacity: 0.72 };
}

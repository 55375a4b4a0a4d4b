import { type Step, smoothHeights, stepsOf, sum, totalClimb, totalDescent } from './measure';
import type { TrackPoint } from './track';

const STANDING_MPS = 0.3;
const CLIMBING_MPS = 0.05;
const PROFILE_POINTS = 1200;
/** The app shows no more. One wrong GPS point can make a track thousands of kilometres long. */
const MAX_SPLITS = 1000;
const CHART_BEATS = 300;
// The app draws the heart rate zones with the same limits.
const ZONES: [key: string, below: number][] = [
  ['z1', 120],
  ['z2', 140],
  ['z3', 160],
  ['z4', 175],
  ['z5', Infinity],
];

const average = (values: number[]) => (values.length ? Math.round(sum(values) / values.length) : 0);
const beatsOf = (steps: Step[]) => steps.flatMap(({ to }) => to.hr ?? []);
const two = (value: number) => String(value).padStart(2, '0');

/** "1:02:45" for 3765 seconds. */
function clock(totalSeconds: number) {
  const seconds = Math.round(totalSeconds);
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return `${hours ? `${hours}:` : ''}${two(minutes)}:${two(seconds % 60)}`;
}

/** A step that crosses a kilometre mark is split there: some trackers only send a point every ten minutes. */
function kilometresOf(steps: Step[]): Step[][] {
  const kilometres: Step[][] = [[]];
  let left = 1000;
  const part = (step: Step, share: number): Step => ({
    ...step,
    metres: step.metres * share,
    seconds: step.seconds * share,
    climb: step.climb * share,
  });
  for (const step of steps) {
    let rest = step;
    while (rest.metres >= left && kilometres.length <= MAX_SPLITS) {
      const share = left / rest.metres;
      kilometres.at(-1)!.push(part(rest, share));
      kilometres.push([]);
      rest = part(rest, 1 - share);
      left = 1000;
    }
    kilometres.at(-1)!.push(rest);
    left -= rest.metres;
  }
  return kilometres;
}

function splitsOf(steps: Step[], durationSecs: number) {
  // The activity's duration leaves out pauses, so only part of the gaps' time counts.
  const inGaps = Math.max(0, durationSecs - sum(steps.map(({ seconds }) => seconds)));
  const counted = Math.min(1, inGaps / (sum(steps.map(({ gapSeconds }) => gapSeconds)) || 1));
  let elapsed = 0;
  return kilometresOf(steps).flatMap((part, at) => {
    const length = sum(part.map((step) => step.metres));
    const seconds = sum(part.map((step) => step.seconds));
    elapsed += seconds + counted * sum(part.map(({ gapSeconds }) => gapSeconds));
    // Too short for a meaningful pace.
    if (length < 200) return [];
    return {
      km: at + 1,
      paceSeconds: Math.round(seconds / (length / 1000)),
      elapsed: clock(elapsed),
      elevGain: Math.round(totalClimb(part)),
      elevLoss: Math.round(totalDescent(part)),
      avgHr: average(beatsOf(part)),
    };
  });
}

function elevationOf(track: TrackPoint[], steps: Step[]) {
  const known = track.filter(({ ele }) => ele !== null);
  if (known.length < 2) return null;
  const heights = known.map(({ ele }) => ele!);
  const stride = Math.max(1, Math.ceil(steps.length / PROFILE_POINTS));
  let metres = 0;
  const points = [{ distKm: 0, ele: round(heights[0]!, 1) }];
  for (const [at, step] of steps.entries()) {
    metres += step.metres;
    const isShown = at % stride === 0 || at === steps.length - 1;
    if (isShown && step.to.ele !== null)
      points.push({ distKm: round(metres / 1000, 3), ele: round(step.to.ele, 1) });
  }
  return {
    points,
    minEle: Math.round(heights.reduce((least, ele) => Math.min(least, ele))),
    maxEle: Math.round(heights.reduce((most, ele) => Math.max(most, ele))),
    totalAscent: Math.round(totalClimb(steps)),
    totalDescent: Math.round(totalDescent(steps)),
    totalDistKm: round(metres / 1000, 2),
  };
}

function heartOf(steps: Step[]) {
  const beats = beatsOf(steps);
  if (beats.length < 2) return { heartRate: null, hrZones: null };
  const stride = Math.max(1, Math.floor(beats.length / CHART_BEATS));
  const zoneOf = (bpm: number) => ZONES.find(([, below]) => bpm < below)![0];
  return {
    heartRate: {
      avg: average(beats),
      min: beats.reduce((least, bpm) => Math.min(least, bpm)),
      max: beats.reduce((most, bpm) => Math.max(most, bpm)),
      chartPts: beats.filter((_, at) => at % stride === 0),
    },
    hrZones: Object.fromEntries(
      ZONES.map(([key]) => [
        key,
        Math.round((100 * beats.filter((bpm) => zoneOf(bpm) === key).length) / beats.length),
      ]),
    ),
  };
}

const round = (value: number, digits: number) => Number(value.toFixed(digits));

/** The figures of a recorded track. `durationSecs` is the activity's duration, without pauses. */
export function figuresOf(recorded: TrackPoint[], durationSecs: number) {
  const track = smoothHeights(recorded);
  const steps = stepsOf(track);
  const moving = steps.filter(({ metres, seconds }) => seconds > 0 && metres / seconds > STANDING_MPS);
  const climbing = steps.filter(({ climb, seconds }) => seconds > 0 && climb / seconds > CLIMBING_MPS);
  const climbingHours = sum(climbing.map(({ seconds }) => seconds)) / 3600;
  return {
    splits: splitsOf(steps, durationSecs),
    elevation: elevationOf(track, steps),
    ...heartOf(steps),
    movingTimeSec: Math.round(sum(moving.map(({ seconds }) => seconds))),
    // Ignores the fastest 2% of the steps: a wrong GPS point looks like a sprint.
    maxSpeedKmh: round(
      moving
        .map(({ metres, seconds }) => (metres / seconds) * 3.6)
        .sort((a, b) => b - a)
        .at(Math.floor(moving.length / 50)) ?? 0,
      1,
    ),
    vam: climbingHours > 0 ? Math.round(totalClimb(climbing) / climbingHours) : 0,
  };
}

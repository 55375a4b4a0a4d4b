import type { LocationFix } from '@/platform/location.types';

interface Leg {
  seconds: number;
  /** Walking speed; 0 is a rest. */
  speedMps?: number;
  bearingDeg?: number;
  /** Metres gained over the leg, or lost. */
  climbM?: number;
  /** The accuracy that the phone reports, and the real error. */
  accuracyM?: number;
  noiseM?: number;
  /** The vertical accuracy that the phone reports. */
  altitudeAccuracyM?: number;
  /** The walk goes on, but the phone gets no positions. */
  isSilent?: boolean;
}

const METRES_PER_DEGREE = (12_742_000 * Math.PI) / 360;

/** Numbers that look random and are the same in every run. */
function createChance(seed: number) {
  let state = seed;
  const next = () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
  return () => next() + next() + next() + next() - 2;
}

/** A made-up walk with one position a second. Their error drifts, as it does with real GPS. */
export function createWalk({ startMs = Date.UTC(2026, 5, 6, 8), lat = 54.45, lng = -3.2, seed = 1 } = {}) {
  const chance = createChance(seed);
  const at = { lat, lng, ele: 300, timeMs: startMs };
  const error = { north: 0, east: 0, up: 0 };
  const drift = (before: number, sizeM: number) => before * 0.98 + chance() * sizeM * 0.35;
  const fixes: LocationFix[] = [];

  const walk = {
    fixes,
    /** The real length, ascent and descent, without GPS errors. */
    way: { lengthM: 0, ascentM: 0, descentM: 0 },
    go({ seconds, speedMps = 1.3, bearingDeg = 0, climbM = 0, isSilent = false, ...phone }: Leg) {
      const { accuracyM = 5, noiseM = accuracyM / 2, altitudeAccuracyM = 4 } = phone;
      const bearing = (bearingDeg * Math.PI) / 180;
      walk.way.lengthM += speedMps * seconds;
      walk.way.ascentM += Math.max(0, climbM);
      walk.way.descentM += Math.max(0, -climbM);
      for (let second = 0; second < seconds; second++) {
        at.timeMs += 1000;
        at.lat += (speedMps * Math.cos(bearing)) / METRES_PER_DEGREE;
        at.lng += (speedMps * Math.sin(bearing)) / METRES_PER_DEGREE / Math.cos((at.lat * Math.PI) / 180);
        at.ele += climbM / seconds;
        error.north = drift(error.north, noiseM);
        error.east = drift(error.east, noiseM);
        error.up = drift(error.up, noiseM / 2);
        if (isSilent) continue;
        fixes.push({
          timestamp: at.timeMs,
          coords: {
            latitude: at.lat + error.north / METRES_PER_DEGREE,
            longitude: at.lng + error.east / METRES_PER_DEGREE / Math.cos((at.lat * Math.PI) / 180),
            altitude: at.ele + error.up,
            accuracy: accuracyM,
            altitudeAccuracy: altitudeAccuracyM,
          },
        });
      }
      return walk;
    },
  };
  return walk;
}

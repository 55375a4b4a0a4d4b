import { askForPosition, cachedPosition, location } from './location.web';
import type { Position } from './position.types';

// A browser may never report a new position for a computer that doesn't move. So after a few seconds, a
// cached position that isn't too old is good enough.
const NEW_POSITION_TIMEOUT_MS = 4000;
const MAX_CACHED_AGE_MS = 30 * 60_000;

export const position = {
  // Ignores the requested accuracy: in a browser, only the best one is useful.
  current: () =>
    askForPosition({ enableHighAccuracy: true, maximumAge: 0, timeout: NEW_POSITION_TIMEOUT_MS })
      .catch(() => cachedPosition(MAX_CACHED_AGE_MS))
      .catch(location.currentPosition),
  async lastKnown({ maxAgeMs, requiredAccuracyM }) {
    const known = await cachedPosition(maxAgeMs).catch(() => null);
    return known && (known.coords.accuracy ?? 0) <= requiredAccuracyM ? known : null;
  },
  placeNames: async () => [],
} satisfies Position;

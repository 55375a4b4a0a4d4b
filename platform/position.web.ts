import { askForPosition, location, positionInMind } from './location.web';
import type { Position } from './position.types';

// A browser may never report a new position for a computer that doesn't move. So after a few seconds, a
// cached position that isn't too old is good enough.
const NEWS_WITHIN_MS = 4000;
const STILL_FOR_MS = 30 * 60_000;

export const position = {
  // Ignores the requested accuracy: in a browser, only the best one is useful.
  current: () =>
    askForPosition({ enableHighAccuracy: true, maximumAge: 0, timeout: NEWS_WITHIN_MS })
      .catch(() => positionInMind(STILL_FOR_MS))
      .catch(location.currentPosition),
  async lastKnown({ mostAgeMs, mostMetres }) {
    const known = await positionInMind(mostAgeMs).catch(() => null);
    return known && (known.coords.accuracy ?? 0) <= mostMetres ? known : null;
  },
  placeNames: async () => [],
} satisfies Position;

import { askForPosition, location, positionInMind } from './location.web';
import type { Position } from './position.types';

// News of a computer that isn't moved may never come: after a while it is taken to be where it was.
const NEWS_WITHIN_MS = 4000;
const STILL_FOR_MS = 30 * 60_000;

export const position = {
  // A browser has one accuracy that is worth asking for.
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

import { location, positionInMind } from './location.web';
import type { Position } from './position.types';

export const position = {
  // A browser has one accuracy that is worth asking for.
  current: () => location.currentPosition(),
  async lastKnown({ mostAgeMs, mostMetres }) {
    const known = await positionInMind(mostAgeMs).catch(() => null);
    return known && (known.coords.accuracy ?? 0) <= mostMetres ? known : null;
  },
  placeNames: async () => [],
} satisfies Position;

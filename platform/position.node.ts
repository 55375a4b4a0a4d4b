import { location } from './location.node';
import type { LocationFix } from './location.types';
import type { PlaceName, Position } from './position.types';

/** What the phone remembers of places, as a test wants it. */
export const memory = { lastKnown: null as LocationFix | null, names: [] as PlaceName[] };

export const position = {
  current: () => location.currentPosition(),
  lastKnown: async () => memory.lastKnown,
  placeNames: async () => memory.names,
} satisfies Position;

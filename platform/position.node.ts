import { location } from './location.node';
import type { LocationFix } from './location.types';
import type { PlaceName, Position } from './position.types';

/** Lets a test set the last known position and the names of places. */
export const fakePosition = { lastKnown: null as LocationFix | null, names: [] as PlaceName[] };

export const position = {
  current: () => location.currentPosition(),
  lastKnown: async () => fakePosition.lastKnown,
  placeNames: async () => fakePosition.names,
} satisfies Position;

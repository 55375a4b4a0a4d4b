import { location } from './location.web';
import type { Position } from './position.types';

export const position = {
  // A browser has one accuracy that is worth asking for.
  current: () => location.currentPosition(),
  lastKnown: async () => null,
  placeNames: async () => [],
} satisfies Position;

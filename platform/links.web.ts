import type { Links } from './links.types';

// The router shows "/" for a moment, whatever was asked for, until the tabs are drawn.
const openedAt = globalThis.location.pathname + globalThis.location.search;

export const links = {
  opening: async () => null,
  isAtStart: () => openedAt === '/',
  open: async (address) => void globalThis.open(address, '_blank', 'noopener'),
} satisfies Links;

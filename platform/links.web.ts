import type { Links } from './links.types';

// Read before the router starts: until the tabs are rendered, it briefly changes every address to "/".
const openedAt = globalThis.location.pathname + globalThis.location.search;

export const links = {
  opening: async () => null,
  isAtStart: () => openedAt === '/',
  open: async (address) => void globalThis.open(address, '_blank', 'noopener'),
} satisfies Links;

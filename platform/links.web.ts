import type { Links } from './links.types';

const currentAddress = () => globalThis.location.pathname + globalThis.location.search;
// The router shows "/" for a moment, whatever was asked for, until the tabs are drawn.
const openedAt = currentAddress();

export const links = {
  opening: async () => null,
  isAtStart: () => openedAt === '/' && currentAddress() === '/',
  open: async (address) => void globalThis.open(address, '_blank', 'noopener'),
} satisfies Links;

import type { Links } from './links.types';

export const links = {
  opening: async () => null,
  isAtStart: () => globalThis.location.pathname === '/',
  open: async (address) => void globalThis.open(address, '_blank', 'noopener'),
} satisfies Links;

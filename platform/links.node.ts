import type { Links } from './links.types';

export const links = {
  opening: async () => null,
  isAtStart: () => true,
  open: async () => {},
} satisfies Links;

import type { Links } from './links.types';

export const links = {
  // A page opened at an address of its own counts as opened by that link; the bare origin is an ordinary start.
  async opening() {
    const { pathname, search } = globalThis.location;
    return pathname === '/' && !search ? null : `scarrowdenapp://${pathname}${search}`;
  },
  open: async (address) => void globalThis.open(address, '_blank', 'noopener'),
} satisfies Links;

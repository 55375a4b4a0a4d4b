import type { AuthSessions } from './authSession.types';

/** How a test's user signs in: gets the page's address and gives the one that leads back, or null. */
export const browser = { visit: async (_page: string): Promise<string | null> => null };

export const authSession = {
  open: (page) => browser.visit(page),
  passOn: async () => false,
} satisfies AuthSessions;

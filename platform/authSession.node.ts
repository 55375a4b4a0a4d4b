import type { AuthSessions } from './authSession.types';

/**
 * Plays the user's visit to the sign-in page in a test. Gets the page's address, and returns the link back to
 * the app, or null if the user closes the page.
 */
export const fakeSignInPage = { visit: async (_page: string): Promise<string | null> => null };

export const authSession = {
  open: (page) => fakeSignInPage.visit(page),
  passOn: async () => false,
} satisfies AuthSessions;

import type { AppleCredential, AppleSignIn } from './appleSignIn.types';

/** What Apple's sign-in returns in a test: null when the user cancels, undefined on a phone without it. */
export const apple = { credential: undefined as AppleCredential | null | undefined };

export const appleSignIn = {
  isAvailable: async () => apple.credential !== undefined,
  ask: async () => apple.credential ?? null,
} satisfies AppleSignIn;

import type { AppleCredential, AppleSignIn } from './appleSignIn.types';

/** What Apple's sign-in returns in a test: null when the user cancels, undefined on a phone without it. */
export const fakeAppleSignIn = { credential: undefined as AppleCredential | null | undefined };

export const appleSignIn = {
  isAvailable: async () => fakeAppleSignIn.credential !== undefined,
  ask: async () => fakeAppleSignIn.credential ?? null,
} satisfies AppleSignIn;

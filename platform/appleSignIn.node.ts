import type { AppleCredential, AppleSignIn } from './appleSignIn.types';

/** The Apple account of a test's phone; a phone without one is no Apple phone. */
export const apple = { credential: undefined as AppleCredential | null | undefined };

export const appleSignIn = {
  isAvailable: async () => apple.credential !== undefined,
  ask: async () => apple.credential ?? null,
} satisfies AppleSignIn;

import type { AppleSignIn } from './appleSignIn.types';

export const appleSignIn = {
  isAvailable: async () => false,
  ask: async () => null,
} satisfies AppleSignIn;

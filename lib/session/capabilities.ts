import { apiJson } from '@/lib/api/client';
import { flag, part } from '@/lib/api/record';

/** The ways to sign in that the service currently offers. */
const readCapabilities = part({
  publicRegistration: flag,
  googleSignIn: flag,
  appleSignIn: flag,
  stravaSignIn: flag,
});

export type AuthCapabilities = ReturnType<typeof readCapabilities>;

export const CLOSED_AUTH_CAPABILITIES = readCapabilities({});

/** Rejects if the service can't be reached. */
export const loadAuthCapabilities = async (): Promise<AuthCapabilities> =>
  readCapabilities(await apiJson('/auth/capabilities', { timeoutMs: 8000, redirectOnUnauthorized: false }));

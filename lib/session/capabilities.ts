import { apiJson } from '@/lib/api/client';
import { flag, part } from '@/lib/api/record';

/** The roads to sign in that the service has open. */
const readCapabilities = part({
  publicRegistration: flag,
  googleSignIn: flag,
  appleSignIn: flag,
  stravaSignIn: flag,
});

export type AuthCapabilities = ReturnType<typeof readCapabilities>;

export const CLOSED_AUTH_CAPABILITIES = readCapabilities({});

/** Rejects when the service can't be asked. */
export const loadAuthCapabilities = async (): Promise<AuthCapabilities> =>
  readCapabilities(await apiJson('/auth/capabilities', { timeoutMs: 8000, redirectOnUnauthorized: false }));

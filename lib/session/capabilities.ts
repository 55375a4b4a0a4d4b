import { apiJson } from '@/lib/api/client';
import { isTrue, recordOrEmpty } from '@/lib/api/record';

/** The ways to sign in that the service currently offers. */
const readCapabilities = recordOrEmpty({
  publicRegistration: isTrue,
  googleSignIn: isTrue,
  appleSignIn: isTrue,
  stravaSignIn: isTrue,
});

export type AuthCapabilities = ReturnType<typeof readCapabilities>;

export const CLOSED_AUTH_CAPABILITIES = readCapabilities({});

/** Rejects if the service can't be reached. */
export const loadAuthCapabilities = async (): Promise<AuthCapabilities> =>
  readCapabilities(await apiJson('/auth/capabilities', { timeoutMs: 8000, redirectOnUnauthorized: false }));

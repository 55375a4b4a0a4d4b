import { apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';

/** The roads to sign in that the service has open. */
export interface AuthCapabilities {
  publicRegistration: boolean;
  googleSignIn: boolean;
  appleSignIn: boolean;
  stravaSignIn: boolean;
}

export const CLOSED_AUTH_CAPABILITIES: AuthCapabilities = {
  publicRegistration: false,
  googleSignIn: false,
  appleSignIn: false,
  stravaSignIn: false,
};

/** Rejects when the service can't be asked. */
export async function loadAuthCapabilities(): Promise<AuthCapabilities> {
  const reply = asObject(
    await apiJson('/auth/capabilities', { timeoutMs: 8000, redirectOnUnauthorized: false }),
  );
  return {
    publicRegistration: reply.publicRegistration === true,
    googleSignIn: reply.googleSignIn === true,
    appleSignIn: reply.appleSignIn === true,
    stravaSignIn: reply.stravaSignIn === true,
  };
}

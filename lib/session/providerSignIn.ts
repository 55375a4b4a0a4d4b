import { apiRequest, jsonBody } from '@/lib/api/client';
import { asObject, type JsonObject, parseJson } from '@/lib/api/read';
import { readAuthResult, saveAuthResult } from './session';
import { markAccountTourPending } from './tour';

/** How a sign-in with Google or Apple ended. Without a text when the user gave it up. */
export interface SignInOutcome {
  success: boolean;
  error?: string;
}

const UNRECOVERABLE = 'This account can no longer be recovered. Contact Scarrowden support if you need help.';

/** What to say of refusals by their code, where it is the same for every provider. */
export const ACCOUNT_REFUSALS = [
  ['account_unavailable', UNRECOVERABLE],
  ['account_recovery_expired', UNRECOVERABLE],
] as const;

export interface SignInOptions {
  /** False when the sign-in only proves who the user is, and the screen stays. */
  navigate?: boolean;
}

/** Takes what the provider gave to the service. An error status is an answer too: its "code" says why. */
export async function exchangeForSession(path: string, proof: JsonObject) {
  const answer = await apiRequest(path, {
    ...jsonBody(proof),
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
  return { isGranted: answer.ok, reply: asObject(parseJson(await answer.text())) };
}

/** Stores the granted session, and marks a new account for the tour. Null when the reply holds no session. */
export async function storeGrantedSession(reply: JsonObject) {
  const result = readAuthResult(reply);
  if (!result) return null;
  const recovered = await saveAuthResult(result);
  const isNew = reply.isNew === true;
  // Missing the tour is no reason to call the sign-in failed.
  if (isNew) await markAccountTourPending().catch(() => {});
  return { isNew, recovered };
}

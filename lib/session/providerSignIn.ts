import { apiRequest, jsonBody } from '@/lib/api/client';
import { asObject, type JsonObject, parseJson } from '@/lib/api/read';
import { readAuthResult, saveAuthResult } from './session';
import { markAccountTourPending } from './tour';

/** How a sign-in with Google or Apple ended. There is no `error` if the user cancelled it. */
export interface SignInOutcome {
  success: boolean;
  error?: string;
}

const UNRECOVERABLE = 'This account can no longer be recovered. Contact Scarrowden support if you need help.';

/** Messages for the refusal codes that mean the same for every provider. */
export const ACCOUNT_REFUSALS = [
  ['account_unavailable', UNRECOVERABLE],
  ['account_recovery_expired', UNRECOVERABLE],
  [
    'email_in_use',
    'There is already a Scarrowden account with this email address. Please sign in with your email and password.',
  ],
] as const;

export interface SignInOptions {
  /** False if the sign-in only confirms who the user is, and the open screen should stay. */
  navigate?: boolean;
}

/** Sends the provider's proof to the service. A refusal doesn't reject: the "code" in the reply says why. */
export async function exchangeForSession(path: string, proof: JsonObject) {
  const answer = await apiRequest(path, {
    ...jsonBody(proof),
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
  return { isGranted: answer.ok, reply: asObject(parseJson(await answer.text())) };
}

/** Stores the new session, and marks a new account for the tour. Null if the reply contains no session. */
export async function storeGrantedSession(reply: JsonObject) {
  const result = readAuthResult(reply);
  if (!result) return null;
  const recovered = await saveAuthResult(result);
  const isNew = reply.isNew === true;
  // The sign-in has succeeded, even if the tour can't be marked.
  if (isNew) await markAccountTourPending().catch(() => {});
  return { isNew, recovered };
}

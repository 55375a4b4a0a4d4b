import { ApiError, apiRequest, isCustomerSafeErrorMessage, jsonBody } from '@/lib/api/client';
import { asObject, type JsonObject, parseJson } from '@/lib/api/read';
import type { RecoveryStatus } from '@/lib/recording/types';
import type { SignUpForm } from './forms';
import { readAuthResult, saveAuthResult } from './session';

// Nobody is signed in yet, so a 401 doesn't end a session here: it is an answer to read.
const send = (path: string, body: JsonObject) =>
  apiRequest(path, { ...jsonBody(body), redirectOnUnauthorized: false, throwOnHttpError: false });

/** The email address as the service stores it. */
export const normaliseEmail = (email: string) => email.trim().toLowerCase();

/** Signs in, and returns whether there is an unfinished recording to go on with. */
export async function signInWithEmail(email: string, password: string): Promise<RecoveryStatus> {
  const answer = await send('/login', { email: normaliseEmail(email), password });
  const reply = asObject(parseJson(await answer.text()));
  const result = answer.ok && readAuthResult(reply);
  if (result) return saveAuthResult(result);
  throw new ApiError(signInRefusal(answer.ok, reply), answer.status);
}

function signInRefusal(isOk: boolean, { code, error }: JsonObject): string {
  if (isOk) return 'Sign-in did not complete. Please try again.';
  if (code === 'EMAIL_NOT_VERIFIED') {
    return 'Verify your email before signing in. Check your inbox for the verification link.';
  }
  return isCustomerSafeErrorMessage(error)
    ? error.trim()
    : 'Sign-in failed. Check your email and password, then try again.';
}

export async function requestPasswordReset(email: string): Promise<void> {
  const body = jsonBody({ email: normaliseEmail(email) });
  await apiRequest('/account/forgot-password', { ...body, redirectOnUnauthorized: false });
}

/** Creates the account and signs in to it, unless the email address has to be verified first. */
export async function signUpWithEmail(form: SignUpForm): Promise<RecoveryStatus | 'unverified'> {
  const { name, email, password } = form;
  const answer = await send('/register', { name: name.trim(), email: normaliseEmail(email), password });
  const reply = (await answer.json()) as JsonObject;
  const result = answer.ok && readAuthResult(reply);
  if (result) return saveAuthResult(result);
  if (answer.ok && reply.requiresEmailVerification) return 'unverified';
  throw new ApiError(
    isCustomerSafeErrorMessage(reply.error)
      ? reply.error.trim()
      : 'Could not create your account. Please try again.',
    answer.status,
  );
}

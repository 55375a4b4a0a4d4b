import { API_URL, parseUrl } from '@/lib/api/address';
import { ApiError } from '@/lib/api/client';
import { randomHex } from '@/lib/api/randomHex';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { readStored } from '@/lib/storage/accountKeys';
import { authSession } from '@/platform/authSession';
import { GOOGLE_REDIRECT_URI } from '@/platform/authSession.address';
import { digests } from '@/platform/digests';
import { navigation } from '@/platform/navigation';
import { secureStore } from '@/platform/secureStore';
import {
  ACCOUNT_REFUSALS,
  exchangeForSession,
  type SignInOptions,
  type SignInOutcome,
  storeGrantedSession,
} from './providerSignIn';
import { routeAfterSignIn } from './routeAfterSignIn';
import { AuthStorageError } from './session';

/** Its message is written for the user. */
class GoogleAuthFlowError extends Error {
  override readonly name = 'GoogleAuthFlowError';
}

const VERIFIER_KEY = 'google_oauth_pkce_verifier';
const RETURN_ROUTE_KEY = 'auth_return_route';

const FAILED = 'Google sign-in failed. Please try again.';
const EXPIRED = 'That Google sign-in session expired. Please start again.';
const INCOMPLETE = 'Scarrowden did not receive a complete Google sign-in. Please try again.';
const UNAVAILABLE = 'Google sign-in is temporarily unavailable. Use email and password or try again later.';

const MESSAGES = new Map([
  ['not_available', UNAVAILABLE],
  ['server_config_error', UNAVAILABLE],
  ['provider_unavailable', UNAVAILABLE],
  [
    'registration_closed',
    'Google account creation is not available yet. You can still sign in to an existing account.',
  ],
  ...ACCOUNT_REFUSALS,
  ['unverified_email', 'Google did not provide a verified email address for this account.'],
  ['invalid_state', EXPIRED],
  ['invalid_request', EXPIRED],
  ['invalid_exchange', EXPIRED],
  ['access_denied', 'Google sign-in was cancelled.'],
]);

export const googleErrorMessage = (code: unknown): string => MESSAGES.get(String(code)) ?? FAILED;

export function googleAuthFailureMessage(error: unknown): string {
  const isWrittenForUsers =
    error instanceof GoogleAuthFlowError || error instanceof ApiError || error instanceof AuthStorageError;
  return isWrittenForUsers ? error.message : FAILED;
}

/** Deletes what an unfinished sign-in has stored, so that the next one starts clean. */
export async function clearGoogleAuthAttempt(): Promise<void> {
  await Promise.allSettled([VERIFIER_KEY, RETURN_ROUTE_KEY].map((key) => secureStore.remove(key)));
}

export async function takeGoogleAuthReturnRoute(): Promise<string | null> {
  const route = await readStored(RETURN_ROUTE_KEY);
  await secureStore.remove(RETURN_ROUTE_KEY).catch(() => {});
  return normaliseAuthReturnRoute(route);
}

/** Only a hash of the secret goes to the browser. A stolen code is useless without the secret itself. */
async function createGooglePkce() {
  const verifier = await randomHex();
  const digest = await digests.sha256Base64(verifier);
  return { verifier, challenge: digest.replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '') };
}

/** Signs in with Google from start to end. Never rejects. */
export async function handleGoogleAuth(
  returnRoute: string | null,
  { navigate = true }: SignInOptions = {},
): Promise<SignInOutcome> {
  try {
    const route = normaliseAuthReturnRoute(returnRoute);
    await (route ? secureStore.set(RETURN_ROUTE_KEY, route) : secureStore.remove(RETURN_ROUTE_KEY));
    const { verifier, challenge } = await createGooglePkce();
    await secureStore.set(VERIFIER_KEY, verifier);

    const answer = await authSession.open(
      `${API_URL}/auth/google/start?${new URLSearchParams({ code_challenge: challenge })}`,
    );
    if (answer === null) {
      await clearGoogleAuthAttempt();
      return { success: false };
    }
    const { code, error } = Object.fromEntries(parseUrl(answer)?.searchParams ?? []);
    if (error) throw new GoogleAuthFlowError(googleErrorMessage(error));
    if (!code) throw new GoogleAuthFlowError(INCOMPLETE);
    const { returnTo } = await finishGoogleAuthCode(code);
    if (navigate) navigation.reset(returnTo);
    return { success: true };
  } catch (error) {
    await clearGoogleAuthAttempt();
    return { success: false, error: googleAuthFailureMessage(error) };
  }
}

interface FinishedSignIn {
  isNew: boolean;
  /** The route to open now. */
  returnTo: string;
}

const CODE_LIFE_MS = 120_000;
const exchanges = new Map<string, Promise<FinishedSignIn>>();

/** Turns a code into a session. The service accepts a code only once, so repeated calls share a promise. */
export function finishGoogleAuthCode(code: string): Promise<FinishedSignIn> {
  const known = exchanges.get(code);
  if (known) return known;
  const exchange = exchangeCode(code);
  exchanges.set(code, exchange);
  setTimeout(() => exchanges.delete(code), CODE_LIFE_MS);
  return exchange;
}

async function exchangeCode(code: string): Promise<FinishedSignIn> {
  if (!/^[\da-f]{64}$/i.test(code)) {
    throw new GoogleAuthFlowError('Scarrowden did not receive a valid Google sign-in. Please try again.');
  }
  const verifier = await readStored(VERIFIER_KEY);
  if (!verifier) throw new GoogleAuthFlowError(EXPIRED);
  const { isGranted, reply } = await exchangeForSession('/auth/google/exchange', {
    code,
    code_verifier: verifier,
  });
  if (!isGranted) throw new GoogleAuthFlowError(googleErrorMessage(reply.code));
  const session = await storeGrantedSession(reply);
  if (!session) throw new GoogleAuthFlowError(INCOMPLETE);
  const returnTo = routeAfterSignIn(await takeGoogleAuthReturnRoute(), session.recovered);
  await secureStore.remove(VERIFIER_KEY).catch(() => {});
  return { isNew: session.isNew, returnTo };
}

/**
 * Hands Google's answer to the sign-in that is waiting for it, or resolves to false if there is none. The
 * callback screen calls this first. In a browser, the sign-in waits in another window, and this one closes.
 */
export const passOnGoogleAnswer = (answer: { code: string; error: string }): Promise<boolean> =>
  authSession.passOn(`${GOOGLE_REDIRECT_URI}?${new URLSearchParams(answer)}`);

import { ApiError } from '@/lib/api/client';
import { randomHex } from '@/lib/api/randomHex';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { appleSignIn } from '@/platform/appleSignIn';
import { navigation } from '@/platform/navigation';
import {
  ACCOUNT_REFUSALS,
  exchangeForSession,
  type SignInOptions,
  type SignInOutcome,
  storeGrantedSession,
} from './providerSignIn';
import { routeAfterSignIn } from './routeAfterSignIn';
import { AuthStorageError } from './session';

const UNAVAILABLE = 'Apple sign-in is temporarily unavailable. Use email and password or try again later.';

const MESSAGES = new Map([
  [
    'registration_closed',
    'Apple account creation is temporarily unavailable. You can still sign in to an existing account.',
  ],
  ...ACCOUNT_REFUSALS,
  ['unverified_email', 'Apple did not provide a verified email address for this account.'],
  ['invalid_identity', 'That Apple sign-in session expired. Please start again.'],
]);

export const appleErrorMessage = (code: unknown): string => MESSAGES.get(String(code)) ?? UNAVAILABLE;

/** A random value that ties Apple's answer to this attempt. */
export const createAppleNonce = randomHex;

const failed = (error: string): SignInOutcome => ({ success: false, error });

/** Signs in with Apple from start to end. Never rejects. */
export async function handleAppleAuth(
  returnRoute: string | null,
  { navigate = true }: SignInOptions = {},
): Promise<SignInOutcome> {
  try {
    if (!(await appleSignIn.isAvailable())) {
      return failed('Sign in with Apple is not available on this device.');
    }
    const nonce = await createAppleNonce();
    const credential = await appleSignIn.ask(nonce);
    if (!credential) return { success: false };
    const { identityToken, authorizationCode, userIdentifier, fullName } = credential;
    if (!identityToken || !authorizationCode || !userIdentifier) {
      return failed('Apple did not return a complete sign-in. Please try again.');
    }
    const { isGranted, reply } = await exchangeForSession('/auth/apple', {
      identityToken,
      authorizationCode,
      userIdentifier,
      nonce,
      fullName: fullName?.trim() || undefined,
    });
    if (!isGranted) return failed(appleErrorMessage(reply.code));
    const session = await storeGrantedSession(reply);
    if (!session) return failed('Scarrowden did not receive a complete Apple sign-in. Please try again.');
    if (navigate) {
      navigation.reset(routeAfterSignIn(normaliseAuthReturnRoute(returnRoute), session.recovered));
    }
    return { success: true };
  } catch (error) {
    return failed(
      error instanceof ApiError || error instanceof AuthStorageError ? error.message : UNAVAILABLE,
    );
  }
}

import { createHash } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { answerRequests } from '@/lib/testing/requests';
import { fakeSignInPage } from '@/platform/authSession.node';
import { visitedRoutes } from '@/platform/navigation.node';
import { secureStore } from '@/platform/secureStore';
import { finishGoogleAuthCode, googleErrorMessage, handleGoogleAuth } from './google';
import { clearAuthSession } from './session';
import { takeAccountTourPending } from './tour';

const TOKEN = 'f'.repeat(64);
const INCOMPLETE = 'Scarrowden did not receive a complete Google sign-in. Please try again.';
const kept = () => Promise.all(['google_oauth_pkce_verifier', 'auth_return_route'].map(secureStore.get));

/** The service's reply to a code. Like the real service, the one below checks the code's secret first. */
let granted: unknown;
let exchanges: string[];
let challenge: string | null;
let codeNumber = 0;
const newCode = () => (++codeNumber).toString(16).padStart(64, '0');

beforeEach(async () => {
  vi.useFakeTimers();
  exchanges = [];
  granted = { token: TOKEN, user: { id: 31, name: 'Robin' }, isNew: true };
  answerRequests(({ path, body }) => {
    if (path !== '/auth/google/exchange') return {};
    const { code, code_verifier } = body as { code: string; code_verifier: string };
    exchanges.push(code);
    const isGenuine = createHash('sha256').update(code_verifier).digest('base64url') === challenge;
    return isGenuine ? granted : Response.json({ code: 'invalid_exchange' }, { status: 400 });
  });
  fakeSignInPage.visit = async (page) => {
    challenge = new URL(page).searchParams.get('code_challenge');
    return `scarrowdenapp://auth/google?code=${newCode()}`;
  };
  await clearAuthSession();
  visitedRoutes.length = 0;
});
afterEach(async () => {
  await vi.advanceTimersByTimeAsync(120_000);
  vi.useRealTimers();
});

describe('signing in with Google', () => {
  it('ends at the return route, with the session stored and a new account marked for the tour', async () => {
    expect(await handleGoogleAuth('/(tabs)/fell/ben-nevis')).toEqual({ success: true });
    expect(visitedRoutes).toEqual(['reset /(tabs)/fell/ben-nevis']);
    expect([await readSessionToken(), await secureStore.get('user_id')]).toEqual([TOKEN, '31']);
    expect(await kept()).toEqual([null, null]);
    expect(await takeAccountTourPending()).toBe(true);
  });

  it('stays on the screen when it only proves who the user is', async () => {
    expect(await handleGoogleAuth(null, { navigate: false })).toEqual({ success: true });
    expect(visitedRoutes).toEqual([]);
  });

  it.each([
    ['closed by the user', null, { success: false }],
    [
      'cancelled at Google',
      'scarrowdenapp://auth/google?error=access_denied',
      { success: false, error: 'Google sign-in was cancelled.' },
    ],
    ['without an answer', 'scarrowdenapp://auth/google', { success: false, error: INCOMPLETE }],
    [
      'with half a code',
      'scarrowdenapp://auth/google?code=abc',
      { success: false, error: 'Scarrowden did not receive a valid Google sign-in. Please try again.' },
    ],
  ])('%s: leaves nothing behind and asks the service nothing', async (_, answer, outcome) => {
    fakeSignInPage.visit = async () => answer;
    expect(await handleGoogleAuth('/forum')).toEqual(outcome);
    expect(await kept()).toEqual([null, null]);
    expect(exchanges).toEqual([]);
  });

  it('says so when the service grants no session', async () => {
    granted = { user: { id: 31 } };
    expect(await handleGoogleAuth(null)).toEqual({ success: false, error: INCOMPLETE });
    expect(await readSessionToken()).toBeNull();
  });
});

it('exchanges a code once, however often it arrives, until it is long out of date', async () => {
  const code = newCode();
  const first = finishGoogleAuthCode(code);
  expect(finishGoogleAuthCode(code)).toBe(first);
  await expect(first).rejects.toThrow('That Google sign-in session expired. Please start again.');
  expect(finishGoogleAuthCode(code)).toBe(first);

  await vi.advanceTimersByTimeAsync(120_000);
  const next = finishGoogleAuthCode(code);
  expect(next).not.toBe(first);
  await next.catch(() => {});
});

it.each(['constructor', undefined])('knows no text of its own for the code %s', (code) => {
  expect(googleErrorMessage(code)).toBe('Google sign-in failed. Please try again.');
});

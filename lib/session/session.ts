import { apiRequest } from '@/lib/api/client';
import { asObject, readId, readText } from '@/lib/api/read';
import { attempt, createQueue } from '@/lib/async';
import type { RecoveryStatus } from '@/lib/recording/types';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { secureStore } from '@/platform/secureStore';
import { prepareAuthSessionForAccountChange, restoreAccountScopedRecordingForUser } from './accountChange';
import { loadRecording } from './accountServices';
import { refreshSession, sessionStore } from './currentSession';
import { registerPushToken, unregisterPushToken } from './pushToken';

/** The result of a successful sign-in. */
export interface AuthResult {
  token: string;
  userId: string;
  name?: string;
  image?: string;
  email?: string;
  role?: string;
}

export class AuthStorageError extends Error {
  override readonly name = 'AuthStorageError';

  constructor() {
    super('Scarrowden signed you in but could not save the session securely. Restart the app and try again.');
  }
}

const SERVER_STEP_LIMIT_MS = 1500;
const MAX_DETAIL_LENGTH = 2000;

/** Reads the reply to a sign-in of any kind. Null if it grants no session. */
export function readAuthResult(reply: unknown): AuthResult | null {
  const { token, user } = asObject(reply);
  const { id, name, image, email, role } = asObject(user);
  const userId = readId(id);
  if (typeof token !== 'string' || !token || !userId) return null;
  const detail = (value: unknown) => readText(value, MAX_DETAIL_LENGTH) ?? undefined;
  return {
    token,
    userId,
    name: detail(name),
    image: detail(image),
    email: detail(email),
    role: detail(role),
  };
}

/** Sign-ins and sign-outs run one after another. Two at once could leave one account's token with the other's data. */
const enqueue = createQueue();

let signOut: Promise<void> | null = null;
let signInsUnderWay = 0;
let lastEndedToken: string | null = null;

/**
 * Ends the session on this phone and, given its token, on the service. Calls during a sign-out share its
 * promise. Rejects if the phone can't delete the token: the user is then still signed in, and has to be told.
 */
export function clearAuthSession(token?: string | null): Promise<void> {
  signOut ??= enqueue(() => endSession(token)).finally(() => {
    signOut = null;
  });
  return signOut;
}

async function endSession(token?: string | null, options = { keepRecording: false }) {
  await prepareAuthSessionForAccountChange(options);
  lastEndedToken = token || (await readSessionToken()) || lastEndedToken;
  if (token) {
    // The service only deletes the push token while the session is still valid.
    await attempt(() => unregisterPushToken(token), SERVER_STEP_LIMIT_MS);
    const request = {
      method: 'DELETE',
      token,
      timeoutMs: SERVER_STEP_LIMIT_MS,
      redirectOnUnauthorized: false,
    };
    await apiRequest('/logout', request).catch(() => {});
  }
  const details = ['user_id', 'user_name', 'user_image', 'user_email', 'user_role'];
  const [tokenGone] = await Promise.allSettled([forgetToken(), ...details.map(secureStore.remove)]);
  await refreshSession();
  if (tokenGone.status === 'rejected') throw tokenGone.reason;
}

/** If the phone can't delete the token, it stores an empty one, which also counts as signed out. */
const forgetToken = () => secureStore.remove('api_token').catch(() => secureStore.set('api_token', ''));

const RECOVERY_LIMIT_MS = 2000;

/** Whether a walk is being recorded. Waits for one that the app is still restoring from disk. */
export async function isWalkBeingRecorded() {
  const recording = await loadRecording().catch(() => null);
  if (recording) await attempt(recording.recovered, RECOVERY_LIMIT_MS);
  return recording?.store.isRecording === true;
}

/**
 * Signs out and opens the sign-in screen, after the service has refused a session token. Does nothing if that
 * session has ended or been replaced in the meantime. Does nothing during a walk either, because signing out
 * would end the recording: the first request after the walk will be refused again.
 */
export async function endRefusedSession(token: string): Promise<void> {
  if (await isWalkBeingRecorded()) return;
  const stored = await readSessionToken();
  if (signInsUnderWay > 0 || (stored ? stored !== token : token === lastEndedToken)) return;
  sessionStore.setState({ endedBy: 'service' });
  try {
    await clearAuthSession(token);
    navigation.reset('/login');
  } catch {
    // The phone couldn't sign out. The caller shows its own error.
  }
}

/** Stores a new session, and returns whether the user has an unfinished recording to go on with. */
export async function saveAuthResult(result: AuthResult): Promise<RecoveryStatus> {
  if (!/^[\da-f]{64}$/i.test(result.token) || !result.userId.trim()) {
    throw new Error('Invalid authentication response');
  }
  signInsUnderWay += 1;
  return enqueue(() => replaceSession(result)).finally(() => {
    signInsUnderWay -= 1;
  });
}

async function replaceSession(result: AuthResult): Promise<RecoveryStatus> {
  try {
    await leavePreviousSession(result);
    const recovered = await storeSession(result);
    void registerPushToken(result.token);
    return recovered;
  } catch {
    await endSession().catch(() => {});
    throw new AuthStorageError();
  }
}

async function leavePreviousSession({ token, userId }: AuthResult) {
  const [storedToken, storedUserId] = await Promise.all([readSessionToken(), readStored('user_id')]);
  if (storedToken === token && storedUserId === userId) return;
  // If the same user signs in again during a walk, the recording goes on.
  const options = { keepRecording: storedUserId === userId };
  await (storedToken ? endSession(storedToken, options) : prepareAuthSessionForAccountChange(options));
}

/**
 * Deletes the old token first and stores the new one last. If the app is killed in between, the user is
 * signed out, and not half signed in.
 */
async function storeSession({ token, userId, name, image, email, role }: AuthResult) {
  await forgetToken();
  const store = (key: string, value: string | undefined) =>
    value ? secureStore.set(key, value) : secureStore.remove(key);
  await Promise.all([
    secureStore.set('user_id', userId),
    store('user_name', name),
    store('user_image', image),
    store('user_email', email?.toLowerCase()),
    store('user_role', role),
  ]);
  const recovered = await restoreAccountScopedRecordingForUser(userId);
  await secureStore.set('api_token', token);
  await refreshSession();
  return recovered;
}

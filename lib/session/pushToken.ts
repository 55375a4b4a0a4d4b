import { type ApiRequestOptions, apiRequest, jsonBody } from '@/lib/api/client';
import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { notifications } from '@/platform/notifications';
import { secureStore } from '@/platform/secureStore';

export type PushRegistrationResult =
  'registered' | 'unavailable' | 'permission-denied' | 'permission-required';

interface StoredText {
  key: string | null;
  value: string | null;
}

/**
 * Returns the value with its key, which contains the account. A registration that ends after a change of
 * account then still writes to its own account's keys.
 */
async function readForAccount(name: string): Promise<StoredText> {
  const key = await currentAccountScopedStorageKey(name);
  return { key, value: key && (await readStored(key)) };
}

/** The push token that the service has for this phone, and a marker that it has accepted one. */
const readRegistration = async () => ({
  token: await readForAccount('native-push-token'),
  marker: await readForAccount('native-push-registration-v2'),
});

type Registration = Awaited<ReturnType<typeof readRegistration>>;

const eachKey = (registration: Registration, change: (key: string) => Promise<void>) =>
  Promise.all([registration.token, registration.marker].map(({ key }) => key && change(key).catch(() => {})));

const call = (sessionToken: string, request: ApiRequestOptions) =>
  apiRequest('/account/push-token', {
    ...request,
    token: sessionToken,
    timeoutMs: 10_000,
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });

/** Deletes a push token from the service. The phone only forgets the token if the service has agreed. */
async function withdraw(sessionToken: string, pushToken: string, registration: Registration) {
  const reply = await call(sessionToken, jsonBody({ token: pushToken }, 'DELETE'));
  if (reply.ok) await eachKey(registration, secureStore.remove);
}

/** Lets the service send notifications to this phone. Never rejects. */
export async function registerPushToken(
  sessionToken: string,
  { requestPermission = true }: { requestPermission?: boolean } = {},
): Promise<PushRegistrationResult> {
  const registration = await readRegistration();
  const stored = registration.token.value;
  try {
    let permission = await notifications.permission();
    if (permission !== 'granted' && requestPermission) permission = await notifications.requestPermission();
    if (permission !== 'granted') {
      if (!requestPermission && permission === 'undetermined') return 'permission-required';
      if (stored) await withdraw(sessionToken, stored, registration);
      return 'permission-denied';
    }
    const pushToken = await notifications.pushToken();
    if (!pushToken) return registration.marker.value ? 'registered' : 'unavailable';

    const reply = await call(sessionToken, jsonBody({ token: pushToken, device: 'android' }));
    if (!reply.ok) {
      console.warn('[PushToken] Server rejected token:', reply.status);
      return registration.marker.value === pushToken ? 'registered' : 'unavailable';
    }
    await eachKey(registration, (key) => secureStore.set(key, pushToken));
    if (stored && stored !== pushToken) {
      await call(sessionToken, jsonBody({ token: stored }, 'DELETE')).catch(() => {});
    }
    return 'registered';
  } catch (error) {
    console.warn('[PushToken] Registration failed:', error);
    // The service still has the token from an earlier registration.
    return registration.marker.value ? 'registered' : 'unavailable';
  }
}

/** Stops notifications to this phone for the account. Never rejects. */
export async function unregisterPushToken(sessionToken: string): Promise<void> {
  try {
    const registration = await readRegistration();
    const isAllowed = async () => (await notifications.permission()) === 'granted';
    const pushToken =
      registration.token.value ?? ((await isAllowed()) ? await notifications.pushToken() : null);
    if (pushToken) await withdraw(sessionToken, pushToken, registration);
  } catch {}
}

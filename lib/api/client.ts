import { appState } from '@/platform/appState';
import { network } from '@/platform/network';
import { API_URL, parseUrl, resolveUrl, webApi } from './address';
import { connection, trackResponse } from './connection';
import { ApiError, hadNoReply } from './errors';
import { type ApiReply, type ApiRequestOptions, executeApiRequest } from './execute';

export { ApiError, apiErrorMessage, isCustomerSafeErrorMessage } from './errors';
export type { ApiReply, ApiRequestOptions } from './execute';

let endRefusedSession: (token: string) => Promise<void> = async () => {};

/**
 * Sets what happens when the service refuses a session token. Called once, when the app starts, so that this
 * module doesn't depend on the session.
 */
export function onSessionRefused(end: (token: string) => Promise<void>) {
  endRefusedSession = end;
}

/** Throws unless the address is on the service's own origin: session tokens must not go anywhere else. */
export function assertSafeAuthenticatedDestination(address: string) {
  const origin = parseUrl(address)?.origin;
  if (!origin || origin !== parseUrl(API_URL)?.origin) {
    throw new ApiError('Scarrowden stopped an unsafe authenticated request. Please try again.');
  }
}

/** Sends the service a small request, to find out whether it answers at all. */
export async function checkConnection(): Promise<boolean> {
  const reply = executeApiRequest(resolveUrl('/app-version'), { timeoutMs: 5000 });
  trackResponse(reply);
  return reply.then(
    () => true,
    (error) => !hadNoReply(error),
  );
}

/** Sends a request to the service. Rejects only with an `ApiError`. Paths are relative to the mobile API. */
export async function apiRequest(path: string, options: ApiRequestOptions = {}): Promise<ApiReply> {
  const address = resolveUrl(path);
  if (options.token) assertSafeAuthenticatedDestination(address);
  const reply = executeApiRequest(address, options, { onUnauthorized: (token) => endRefusedSession(token) });
  // Only replies of the API show that requests get through: other files may come from a cache on the phone.
  if (address.startsWith(webApi('/'))) trackResponse(reply, checkConnection);
  return reply;
}

/** The reply's body as parsed JSON. Its shape is unchecked, so pass it through a reader before use. */
export async function apiJson(path: string, options: ApiRequestOptions = {}): Promise<unknown> {
  return (await apiRequest(path, options)).json();
}

const POLL_INTERVAL_MS = 15_000;

/**
 * While the service doesn't answer, this checks whether it does again: every 15 seconds, and as soon as the phone is
 * back online. The next other request may be hours away. Until then, the map would stay in its offline style, and a
 * finished walk would wait to be uploaded. Returns the function that stops this.
 */
export function pollWhileUnreachable(): () => void {
  function poll() {
    const mayHelp = network.isOnline() && appState.current() !== 'background';
    if (connection.getState().isUnresponsive && mayHelp) checkConnection();
  }
  const timer = setInterval(poll, POLL_INTERVAL_MS);
  const stopListening = network.subscribe(poll);
  return () => {
    clearInterval(timer);
    stopListening();
  };
}

/** The options of a request with a JSON body. */
export const jsonBody = (body: unknown, method = 'POST') => ({
  method,
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
});

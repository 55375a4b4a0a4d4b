import { appState } from '@/platform/appState';
import { network } from '@/platform/network';
import { API_URL, parseUrl, resolveUrl, webApi } from './address';
import { ApiError } from './errors';
import { type ApiReply, type ApiRequestOptions, executeApiRequest } from './execute';
import { line, listen } from './line';

export { ApiError, apiErrorMessage, isCustomerSafeErrorMessage } from './errors';
export type { ApiReply, ApiRequestOptions } from './execute';

let endRefusedSession: (token: string) => Promise<void> = async () => {};

/** Handed in when the app starts: requests needn't know how a session ends. */
export function onSessionRefused(end: (token: string) => Promise<void>) {
  endRefusedSession = end;
}

/** A token goes to the service's own origin and nowhere else. */
export function assertSafeAuthenticatedDestination(address: string) {
  const origin = parseUrl(address)?.origin;
  if (!origin || origin !== parseUrl(API_URL)?.origin) {
    throw new ApiError('Scarrowden stopped an unsafe authenticated request. Please try again.');
  }
}

/** The reply of the service; rejects with an `ApiError` only. Paths are relative to the mobile API. */
export async function apiRequest(path: string, options: ApiRequestOptions = {}): Promise<ApiReply> {
  const address = resolveUrl(path);
  if (options.token) assertSafeAuthenticatedDestination(address);
  const reply = executeApiRequest(address, options, { onUnauthorized: (token) => endRefusedSession(token) });
  // Files may come from the phone's own copy.
  if (address.startsWith(webApi('/'))) listen(reply);
  return reply;
}

/** The reply's body as decoded JSON, of unknown shape: pass it through a reader before use. */
export async function apiJson(path: string, options: ApiRequestOptions = {}): Promise<unknown> {
  return (await apiRequest(path, options)).json();
}

const ASK_AGAIN_MS = 15_000;

/**
 * Once the line has fallen silent, nobody else may ask for hours: the map would keep to its saved look, and a walk that
 * waits for signal would go on waiting, long after the line is back. Returns the operation that ends it.
 */
export function askWhileSilent(): () => void {
  const timer = setInterval(() => {
    const mayHelp = network.isOnline() && appState.current() !== 'background';
    if (line.getState().isSilent && mayHelp) apiRequest('/app-version').catch(() => {});
  }, ASK_AGAIN_MS);
  return () => clearInterval(timer);
}

/** The options of a request with a JSON body. */
export const jsonBody = (body: unknown, method = 'POST') => ({
  method,
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
});

import { ApiError, errorFromReply, requestCancelled } from './errors';

export interface ApiRequestOptions extends Omit<RequestInit, 'headers' | 'signal'> {
  /** The session token, sent as a bearer token. */
  token?: string | null;
  timeoutMs?: number;
  /** Whether a 401 to a request with a token ends the session. */
  redirectOnUnauthorized?: boolean;
  /** Whether a status outside 200 to 299 rejects. */
  throwOnHttpError?: boolean;
  headers?: Record<string, string>;
  /** Turns the body of a successful reply into a string. Only needed if it isn't text, such as a picture. */
  readBody?: (reply: Response) => Promise<string>;
  signal?: AbortSignal | null;
}

interface ExecutorHooks {
  onUnauthorized?: (token: string) => Promise<void>;
  fetchImpl?: typeof fetch;
}

const DEFAULT_TIMEOUT_MS = 15_000;
/** Once a reply with data has begun, the rest may take this many times as long. A list of many walks is large. */
const BODY_TIMES = 4;
const TIMEOUT_MESSAGE = 'This is taking longer than expected. Please try again.';

/** A reply with its whole body. Pictures and files are loaded by image views and downloads instead. */
export interface ApiReply {
  ok: boolean;
  status: number;
  header(name: string): string | null;
  text(): Promise<string>;
  /** Rejects when the body isn't JSON. */
  json(): Promise<unknown>;
}

/**
 * Sends one request. The time limit and the caller's signal cover the whole reply, its body included: a
 * connection that dies half-way through must not lock a form for ever. Only large replies get more time.
 */
export async function executeApiRequest(
  address: string,
  options: ApiRequestOptions = {},
  { onUnauthorized, fetchImpl = fetch }: ExecutorHooks = {},
): Promise<ApiReply> {
  const {
    token,
    timeoutMs = DEFAULT_TIMEOUT_MS,
    redirectOnUnauthorized = true,
    throwOnHttpError = true,
    headers,
    readBody = (reply) => reply.text(),
    signal,
    ...rest
  } = options;
  const controller = new AbortController();
  const abort = () => controller.abort();
  let timedOut = false;
  const timeOut = () => {
    timedOut = true;
    abort();
  };
  let timer = setTimeout(timeOut, timeoutMs);
  if (signal?.aborted) abort();
  else signal?.addEventListener('abort', abort);

  try {
    const sent = new Headers(headers);
    if (token) sent.set('Authorization', `Bearer ${token}`);
    const reply = await fetchImpl(address, { ...rest, headers: sent, signal: controller.signal });
    const { ok, status } = reply;
    if (ok && !rest.method) {
      clearTimeout(timer);
      timer = setTimeout(timeOut, timeoutMs * BODY_TIMES);
    }
    // An error status still counts when the body can't be read.
    const body = ok ? await readBody(reply) : await reply.text().catch(() => '');
    // On Android, an aborted request can still resolve, with only a part of the body.
    if (ok && controller.signal.aborted) throw new Error('Cut short');
    // The service never sends a web page. This one is from a Wi-Fi login or a proxy: the request never arrived.
    if (ok && body.trimStart().startsWith('<')) throw new Error('Not the service');
    if (status === 401 && token && redirectOnUnauthorized) await onUnauthorized?.(token);
    if (!ok && throwOnHttpError) throw errorFromReply(body, status);
    const header = (name: string) => reply.headers.get(name);
    return { ok, status, header, text: async () => body, json: async () => JSON.parse(body) };
  } catch (error) {
    if (error instanceof ApiError) throw error;
    if (timedOut) throw new ApiError(TIMEOUT_MESSAGE, undefined, 'timed out');
    if (controller.signal.aborted) throw requestCancelled();
    throw new ApiError('Could not connect to Scarrowden. Check your connection and try again.');
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', abort);
  }
}

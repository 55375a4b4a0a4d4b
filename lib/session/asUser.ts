import { ApiError, type ApiReply, type ApiRequestOptions, apiRequest } from '@/lib/api/client';
import { requestCancelled } from '@/lib/api/errors';
import { asObject, type JsonObject } from '@/lib/api/read';
import { createQueue } from '@/lib/async';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { createAccountCheck } from './onAccountChange';

type Options = Omit<ApiRequestOptions, 'token'>;

interface UserOptions extends Options {
  /** Whether the request deletes something. By default, only a DELETE does. */
  deletes?: boolean;
}

/** The reply when the record was already gone: the same as after a successful deletion. */
const ALREADY_DELETED: ApiReply = {
  ok: true,
  status: 204,
  header: () => null,
  text: async () => '',
  json: async () => null,
};

/** An answer that comes after a change of account counts as cancelled, so that it never reaches the next account. */
async function cancelIfAccountChanged<Answer extends { status: number }>(
  token: string | null,
  ask: () => Promise<Answer>,
): Promise<Answer> {
  async function mayAnswer(status: number | undefined) {
    const stored = await readSessionToken();
    // A refused token has already ended the session. Its refusal must still get through, since it says why.
    return stored === token || (stored === null && status === 401);
  }
  let answer: Answer;
  try {
    answer = await ask();
  } catch (error) {
    if (await mayAnswer(error instanceof ApiError ? error.status : undefined)) throw error;
    throw requestCancelled();
  }
  if (await mayAnswer(answer.status)) return answer;
  throw requestCancelled();
}

/** For work that takes several requests, which must all use the same session. */
export const requestWithToken = (
  token: string | null,
  path: string,
  options: Options = {},
): Promise<ApiReply> => cancelIfAccountChanged(token, () => apiRequest(path, { ...options, token }));

/** Like `requestAsUser`, for something other than a plain request, such as a download. */
export async function withSessionToken<Answer extends { status: number }>(
  ask: (token: string) => Promise<Answer>,
): Promise<Answer> {
  const token = await readSessionToken();
  if (!token) throw new ApiError('Your sign-in details could not be read. Please sign in again.', 401);
  return cancelIfAccountChanged(token, () => ask(token));
}

/**
 * Sends a request as the signed-in user. Rejects if nobody is signed in, or if the account changes before the
 * answer. Deleting something that is already gone succeeds: the answer to an earlier try may have been lost.
 */
export async function requestAsUser(path: string, options: UserOptions = {}): Promise<ApiReply> {
  const { deletes = options.method === 'DELETE', ...request } = options;
  try {
    return await withSessionToken((token) => apiRequest(path, { ...request, token }));
  } catch (error) {
    if (deletes && error instanceof ApiError && error.status === 404) return ALREADY_DELETED;
    throw error;
  }
}

/** For data that everybody can see. The session token is sent if there is one, since some users see more. */
export const requestAsVisitor = async (path: string, options: Options = {}): Promise<ApiReply> =>
  requestWithToken(await readSessionToken(), path, options);

/** The reply's body as parsed JSON. Its shape is unchecked, so pass it through a reader before use. */
export const fetchJsonAsUser = async (path: string, options?: UserOptions): Promise<unknown> =>
  (await requestAsUser(path, options)).json();

/** Sends a change and returns the service's reply, or an empty object if the reply has no JSON. */
export const changeAsUser = async (path: string, options: UserOptions): Promise<JsonObject> =>
  asObject(await (await requestAsUser(path, options)).json().catch(() => null));

export const fetchJsonAsVisitor = async (path: string, options?: Options): Promise<unknown> =>
  (await requestAsVisitor(path, options)).json();

/**
 * Sends requests one after another. Otherwise, on a weak connection, a later one could overtake an earlier
 * one. If the account changes, the waiting requests are cancelled, so that they aren't sent as the next user.
 */
export function createRequestQueue() {
  const enqueue = createQueue();
  return function inOrder<Result>(request: () => Promise<Result>): Promise<Result> {
    const isSameAccount = createAccountCheck();
    return enqueue(async () => {
      if (!isSameAccount()) throw requestCancelled();
      return request();
    });
  };
}

import { ApiError, type ApiReply, type ApiRequestOptions, apiRequest } from '@/lib/api/client';
import { requestCancelled } from '@/lib/api/errors';
import { asObject, type JsonObject } from '@/lib/api/read';
import { createQueue } from '@/lib/async';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { rememberAccount } from './accountForgotten';

type Options = Omit<ApiRequestOptions, 'token'>;

interface UserOptions extends Options {
  /** Whether something is to go. A DELETE says so by itself. */
  deletes?: boolean;
}

/** As if the service had deleted it just now. */
const GONE: ApiReply = {
  ok: true,
  status: 204,
  header: () => null,
  text: async () => '',
  json: async () => null,
};

/** An answer that comes after a change of account counts as cancelled, so that it never reaches the next account. */
async function answerFor<Answer extends { status: number }>(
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

/** For work of several requests, all of which must be of one session. */
export const requestAs = (token: string | null, path: string, options: Options = {}): Promise<ApiReply> =>
  answerFor(token, () => apiRequest(path, { ...options, token }));

/** For a question that isn't a plain request, such as a download; the rules are those of `requestAsUser`. */
export async function answerUser<Answer extends { status: number }>(
  ask: (token: string) => Promise<Answer>,
): Promise<Answer> {
  const token = await readSessionToken();
  if (!token) throw new ApiError('Your sign-in details could not be read. Please sign in again.', 401);
  return answerFor(token, () => ask(token));
}

/**
 * A request of whoever is signed in; rejects without a session, and when the account changes before the answer. What
 * the service no longer knows counts as deleted: the answer to an earlier try may have been lost.
 */
export async function requestAsUser(path: string, options: UserOptions = {}): Promise<ApiReply> {
  const { deletes = options.method === 'DELETE', ...request } = options;
  try {
    return await answerUser((token) => apiRequest(path, { ...request, token }));
  } catch (error) {
    if (deletes && error instanceof ApiError && error.status === 404) return GONE;
    throw error;
  }
}

/** For what everybody may see: the session goes along when there is one, since some see more. */
export const requestAsVisitor = async (path: string, options: Options = {}): Promise<ApiReply> =>
  requestAs(await readSessionToken(), path, options);

/** The reply's body as decoded JSON, of unknown shape: pass it through a reader before use. */
export const askAsUser = async (path: string, options?: UserOptions): Promise<unknown> =>
  (await requestAsUser(path, options)).json();

/** Changes something, and gives what the service says of it: it may agree without a word. */
export const changeAsUser = async (path: string, options: UserOptions): Promise<JsonObject> =>
  asObject(await (await requestAsUser(path, options)).json().catch(() => null));

export const askAsVisitor = async (path: string, options?: Options): Promise<unknown> =>
  (await requestAsVisitor(path, options)).json();

/**
 * Requests that go out one after another: on a weak line a later one may overtake an earlier one. What still waits when
 * the account changes isn't sent in the name of the next.
 */
export function createRequestQueue() {
  const enqueue = createQueue();
  return function inOrder<Result>(request: () => Promise<Result>): Promise<Result> {
    const isSameAccount = rememberAccount();
    return enqueue(async () => {
      if (!isSameAccount()) throw requestCancelled();
      return request();
    });
  };
}

import type { ApiRequestOptions } from './client';
import { isCancelled, isPassing } from './errors';
import { randomHex } from './randomHex';

/**
 * Keys for posts that mustn't happen twice when an answer is lost on the way: the service makes one record for each
 * key. A form takes one key when it opens. With `forContent`, another content gets another key, for a text that may
 * be changed between two tries and then is something new. What outlives the app brings a key of its own.
 */
export function createRequestKeys(ownKey?: string) {
  const keys = new Map<string, string | Promise<string>>(ownKey ? [['', ownKey]] : []);
  return {
    /** The options with the key that belongs to this content. */
    async add(options: ApiRequestOptions, forContent = ''): Promise<ApiRequestOptions> {
      const key = keys.get(forContent) ?? randomHex();
      keys.set(forContent, key);
      return { ...options, headers: { ...options.headers, 'Idempotency-Key': await key } };
    },
    /** What comes next is a new record, even when it reads the same. */
    renew() {
      keys.clear();
    },
  };
}

export type RequestKeys = ReturnType<typeof createRequestKeys>;

/** For a request with a key that nobody can repeat by hand: often it was only the answer that got lost. */
export const tryTwice = <Result>(send: () => Promise<Result>): Promise<Result> =>
  send().catch((error) => {
    if (isCancelled(error) || !isPassing(error)) throw error;
    return send();
  });

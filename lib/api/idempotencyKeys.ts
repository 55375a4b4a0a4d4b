import type { ApiRequestOptions } from './client';
import { isCancelled, isTemporaryError } from './errors';
import { randomHex } from './randomHex';

/**
 * Idempotency keys, for posts that mustn't happen twice when an answer gets lost: the service creates only
 * one record per key. A form creates this object when it opens, so that its retries send the same key. If the
 * user can change the content between two tries, pass it as `forContent`: changed content gets a new key.
 * Pass `ownKey` for work that continues after the app has been restarted.
 */
export function createIdempotencyKeys(ownKey?: string) {
  const keys = new Map<string, string | Promise<string>>(ownKey ? [['', ownKey]] : []);
  return {
    /** Adds the key for this content to the request's options. */
    async add(options: ApiRequestOptions, forContent = ''): Promise<ApiRequestOptions> {
      const key = keys.get(forContent) ?? randomHex();
      keys.set(forContent, key);
      return { ...options, headers: { ...options.headers, 'Idempotency-Key': await key } };
    },
    /**
     * Call this after a success, so that the next post creates a new record, even with the same content. By default,
     * all contents get a new key.
     */
    renew(forContent?: string) {
      if (forContent === undefined) keys.clear();
      else keys.delete(forContent);
    },
  };
}

export type IdempotencyKeys = ReturnType<typeof createIdempotencyKeys>;

/**
 * Sends a request again after a temporary failure. For requests with a key that the user can't repeat by
 * hand: often, only the answer got lost.
 */
export const retryOnce = <Result>(send: () => Promise<Result>): Promise<Result> =>
  send().catch((error) => {
    if (isCancelled(error) || !isTemporaryError(error)) throw error;
    return send();
  });

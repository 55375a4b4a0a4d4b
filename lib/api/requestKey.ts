import type { ApiRequestOptions } from './client';
import { randomHex } from './randomHex';

/**
 * Keys for posts that mustn't happen twice when an answer is lost on the way: the service makes one record for each
 * key. A form takes one key when it opens. With `forContent`, another content gets another key, for a text that may
 * be changed between two tries and then is something new.
 */
export function createRequestKeys() {
  let last: { content: string; key: Promise<string> } | null = null;
  return {
    /** The options with the key that belongs to this content. */
    async add(options: ApiRequestOptions, forContent = ''): Promise<ApiRequestOptions> {
      if (last?.content !== forContent) last = { content: forContent, key: randomHex() };
      return { ...options, headers: { ...options.headers, 'Idempotency-Key': await last.key } };
    },
    /** What comes next is a new record, even when it reads the same. */
    renew() {
      last = null;
    },
  };
}

export type RequestKeys = ReturnType<typeof createRequestKeys>;

import { vi } from 'vitest';
import { parseJson } from '@/lib/api/read';

interface SentRequest {
  method: string;
  /** The path after "/api/mobile", or after the origin for all other addresses. */
  path: string;
  headers: Headers;
  /** Parsed if it is JSON. */
  body: unknown;
}

/** Turns an answer into a response: a status code, a whole response or the JSON of a successful reply. */
const replyOf = (answer: unknown): Response => {
  if (answer instanceof Response) return answer;
  return typeof answer === 'number' ? new Response('{}', { status: answer }) : Response.json(answer ?? {});
};

/**
 * Plays the service until the end of the test. `answer` may return a promise. If it throws, the app sees a
 * lost connection. Returns the requests that the app has sent.
 */
export function answerRequests(answer: (request: SentRequest) => unknown) {
  const sent: SentRequest[] = [];
  vi.stubGlobal(
    'fetch',
    async (address: string, { method = 'GET', headers, body, signal }: RequestInit = {}) => {
      const { origin } = new URL(address);
      const path = address.slice(origin.length).replace(/^\/api\/mobile(?=\/)/, '');
      const request = {
        method,
        path,
        headers: new Headers(headers),
        body: typeof body === 'string' ? (parseJson(body) ?? body) : body,
      };
      sent.push(request);
      const aborted = new Promise<never>((_, reject) => {
        const abort = () => reject(new DOMException('Aborted', 'AbortError'));
        if (signal?.aborted) abort();
        signal?.addEventListener('abort', abort);
      });
      return replyOf(await Promise.race([answer(request), aborted]));
    },
  );
  return {
    sent,
    /** The requests since the last call, as "GET /path". */
    taken: () => sent.splice(0).map((request) => `${request.method} ${request.path}`),
  };
}

/** For use in an answer: plays a lost connection. */
export function noConnection(): never {
  throw new TypeError('Failed to fetch');
}

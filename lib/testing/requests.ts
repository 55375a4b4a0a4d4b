import { vi } from 'vitest';
import { parseJson } from '@/lib/api/read';

interface SentRequest {
  method: string;
  /** Below the mobile API, or below the origin for everything else. */
  path: string;
  headers: Headers;
  /** Decoded when it is JSON. */
  body: unknown;
}

/** What comes back: a status alone, a whole response, or the JSON of a good reply. */
const replyOf = (answer: unknown): Response => {
  if (answer instanceof Response) return answer;
  return typeof answer === 'number' ? new Response('{}', { status: answer }) : Response.json(answer ?? {});
};

/**
 * Stands in for the service until the test is over. The answer may take its time; an error that it throws is a lost
 * connection. Returns all that was sent, as "GET /path" and whole.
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
    /** What was sent since the last call. */
    taken: () => sent.splice(0).map((request) => `${request.method} ${request.path}`),
  };
}

/** For an answer: there is no connection. */
export function noConnection(): never {
  throw new TypeError('Failed to fetch');
}

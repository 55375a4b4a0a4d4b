import { type AppOptions, createApp } from './app';
import { DEMONSTRATION_ACCOUNT } from './demonstration/content';

interface Sent {
  token?: string;
  body?: unknown;
  headers?: Record<string, string>;
}

/** A new service for a test, with functions that send requests. Paths are relative to the mobile API. */
export function createTestService(options: AppOptions = {}) {
  const app = createApp({ smallDemonstration: true, ...options });

  async function send(method: string, path: string, { token, body, headers }: Sent = {}) {
    const reply = await app.request(path.startsWith('/api/') ? path : `/api/mobile${path}`, {
      method,
      headers: { ...(token && { Authorization: `Bearer ${token}` }), ...headers },
      body: body instanceof FormData || body === undefined ? body : JSON.stringify(body),
    });
    return { status: reply.status, body: JSON.parse(await reply.text()) };
  }

  return {
    app,
    send,
    async signIn(account = DEMONSTRATION_ACCOUNT) {
      const { body } = await send('POST', '/login', { body: account });
      return body as { token: string; user: { id: number } };
    },
    async signUp(name: string) {
      const account = { name, email: `${name.toLowerCase()}@scarrowden.example`, password: 'over the hills' };
      const { body } = await send('POST', '/register', { body: account });
      return body as { token: string; user: { id: number } };
    },
  };
}

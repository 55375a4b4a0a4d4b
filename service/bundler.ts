import type { Server } from 'node:http';
import { connect } from 'node:net';
import { proxy } from 'hono/proxy';
import type { App } from './core/http';

async function messageOf(failure: Response): Promise<string> {
  const text = await failure.text();
  try {
    return JSON.parse(text).message;
  } catch {
    return text;
  }
}

/** Serves the app from a running bundler, which builds it anew after each change to the code. */
export function serveBundler(app: App, bundler: string) {
  app.all('*', async (context) => {
    const { pathname, search } = new URL(context.req.url);
    const reply = await proxy(bundler + pathname + search, context.req);
    // If the code has a mistake, the page stays empty, and only this reply says where the mistake is.
    if (reply.status === 500) console.error(await messageOf(reply.clone()));
    return reply;
  });
}

/** Passes on the web sockets over which the bundler tells the page what has changed. */
export function forwardSockets(server: Server, bundler: string) {
  server.on('upgrade', ({ url, rawHeaders }, socket) => {
    const headers = rawHeaders.map((text, at) => text + (at % 2 ? '\r\n' : ': ')).join('');
    const upstream = connect(Number(new URL(bundler).port), 'localhost');
    upstream.write(`GET ${url} HTTP/1.1\r\n${headers}\r\n`);
    socket.pipe(upstream).pipe(socket);
    socket.on('error', () => upstream.destroy());
    upstream.on('error', () => socket.destroy());
  });
}

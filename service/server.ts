import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { type AppOptions, createApp } from './app';
import { forwardSockets } from './bundler';

/** Starts the practice service. Only this machine can reach it. Port 0 picks any free port. */
export async function startService({ port, ...options }: AppOptions & { port: number }) {
  const app = createApp(options);
  const server = serve({ fetch: app.fetch, port, hostname: '127.0.0.1' });
  if (options.bundler) forwardSockets(server as Server, options.bundler);
  await new Promise((resolve, reject) => server.once('listening', resolve).once('error', reject));
  return {
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** For tests, which run in the same process. */
    database: app.database,
    async close() {
      await new Promise((resolve) => {
        server.close(resolve);
        // Browsers keep connections open, and `close` would wait for them.
        if ('closeAllConnections' in server) server.closeAllConnections();
      });
      app.close();
    },
  };
}

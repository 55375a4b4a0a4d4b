import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { type AppOptions, createApp } from './app';

/** Starts the practice service on this machine only; port 0 takes any free one. */
export async function startService({ port, ...options }: AppOptions & { port: number }) {
  const app = createApp(options);
  const server = serve({ fetch: app.fetch, port, hostname: '127.0.0.1' });
  await new Promise((resolve, reject) => server.once('listening', resolve).once('error', reject));
  return {
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** For tests, which run in the same process. */
    database: app.database,
    async close() {
      await new Promise((resolve) => {
        server.close(resolve);
        // Browsers keep connections open, which would hold the server up.
        if ('closeAllConnections' in server) server.closeAllConnections();
      });
      app.close();
    },
  };
}

import { serve } from '@hono/node-server';
import { createApp } from './app';

interface Options {
  webFolder: string;
  args: string[];
}

/** Starts the practice service with the built app beside it, on this machine only. */
export async function main({ webFolder, args }: Options) {
  const port = Number(args[args.indexOf('--port') + 1]) || 8787;
  const app = createApp({ webFolder });
  serve({ fetch: app.fetch, port, hostname: '127.0.0.1' }, () => {
    console.log(`\nScarrowden is ready: http://localhost:${port}\n`);
  });
}

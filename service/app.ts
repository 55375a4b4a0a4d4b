import { Hono } from 'hono';
import { servePages } from './pages';

export function createApp({ webFolder }: { webFolder: string }) {
  const app = new Hono();
  app.all('/api/*', (context) => context.json({ error: 'There is nothing at this address.' }, 404));
  servePages(app, webFolder);
  return app;
}

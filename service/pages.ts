import { readFile } from 'node:fs/promises';
import { extname, join, normalize, sep } from 'node:path';
import { type App, Refusal } from './core/http';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
};

function readPath(path: string) {
  try {
    return normalize(decodeURIComponent(path));
  } catch {
    throw new Refusal(400, 'This address could not be read.');
  }
}

/** The built app: its files as they are, and its one page for every other address. */
export function servePages(app: App, folder: string) {
  app.get('*', async (context) => {
    const path = readPath(context.req.path);
    const file = join(folder, path);
    const type = TYPES[extname(path)];
    if (type && file.startsWith(folder + sep)) {
      const data = await readFile(file).catch(() => null);
      if (!data) return context.text('Not found', 404);
      const isFingerprinted = /[.-][0-9a-f]{32}\./.test(path);
      context.header('Content-Type', type);
      context.header('Cache-Control', isFingerprinted ? 'public, max-age=31536000, immutable' : 'no-cache');
      return context.body(data);
    }
    context.header('Cache-Control', 'no-cache');
    return context.html(await readFile(join(folder, 'index.html'), 'utf8'));
  });
}

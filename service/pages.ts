import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { extname, join, normalize, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { type App, Refusal } from './core/http';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
};

const IS_WORTH_PACKING = /^text|javascript|json|ttf|wasm/;

type Packed = { encoding: 'br' | 'gzip'; data: Uint8Array<ArrayBuffer> };

/** On a slow connection, the first start is mostly download. Each file is compressed once, then cached. */
function createPacker() {
  const packed = new Map<string, Promise<Packed>>();
  const [brotli, zip] = [promisify(brotliCompress), promisify(gzip)];
  const params = { [constants.BROTLI_PARAM_QUALITY]: 6 };
  return (data: Uint8Array, accepted: string): Promise<Packed> | null => {
    const encoding = /\bbr\b/.test(accepted) ? 'br' : /\bgzip\b/.test(accepted) ? 'gzip' : null;
    if (!encoding) return null;
    // The key is a hash of the content, because the files of a new build may have the same names and lengths.
    const key = encoding + createHash('sha1').update(data).digest('hex');
    const run =
      packed.get(key) ??
      (encoding === 'br' ? brotli(data, { params }) : zip(data)).then((result) => ({
        encoding,
        data: new Uint8Array(result),
      }));
    packed.set(key, run);
    return run;
  };
}

function readPath(path: string) {
  try {
    return normalize(decodeURIComponent(path));
  } catch {
    throw new Refusal(400, 'This address could not be read.');
  }
}

/** Serves the files of the built app, and its only page at every other address. */
export function servePages(app: App, folder: string) {
  const pack = createPacker();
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
      const accepted = context.req.header('Accept-Encoding') ?? '';
      const packed = IS_WORTH_PACKING.test(type) ? await pack(data, accepted) : null;
      if (!packed) return context.body(data);
      context.header('Content-Encoding', packed.encoding);
      context.header('Vary', 'Accept-Encoding');
      return context.body(packed.data);
    }
    context.header('Cache-Control', 'no-cache');
    return context.html(await readFile(join(folder, 'index.html'), 'utf8'));
  });
}

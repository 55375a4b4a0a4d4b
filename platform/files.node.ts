import { mkdtempSync } from 'node:fs';
import * as fs from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { FileStore } from './files.types';

// A test that kills the app and starts it again sets the folder, so that both runs use the same one.
const home = process.env.SCARROWDEN_FILES ?? mkdtempSync(join(tmpdir(), 'scarrowden-'));
const folderUri = (name: string) => `${pathToFileURL(join(home, name)).href}/`;
const path = (uri: string) => fileURLToPath(uri);

export const files = {
  documents: folderUri('documents'),
  cache: folderUri('cache'),
  async info(uri) {
    try {
      const stat = await fs.stat(path(uri));
      const isFolder = stat.isDirectory();
      return { exists: true, size: isFolder ? 0 : stat.size, isFolder, modifiedAt: stat.mtimeMs };
    } catch {
      return { exists: false, size: 0, isFolder: false, modifiedAt: 0 };
    }
  },
  read: (uri) => fs.readFile(path(uri), 'utf8'),
  readBytes: (uri) => fs.readFile(path(uri)),
  write: (uri, text) => fs.writeFile(path(uri), text),
  move: (from, to) => fs.rename(path(from), path(to)),
  copy: (from, to) => fs.copyFile(path(from), path(to)),
  remove: (uri) => fs.rm(path(uri), { recursive: true, force: true }),
  makeFolder: async (uri) => void (await fs.mkdir(path(uri), { recursive: true })),
  list: (uri) => fs.readdir(path(uri)).catch(() => []),
  async freeBytes() {
    const { bavail, bsize } = await fs.statfs(home);
    return bavail * bsize;
  },
  async download(address, to, { headers, signal, onProgress } = {}) {
    const response = await fetch(address, { headers, signal });
    const data = Buffer.from(await response.arrayBuffer());
    onProgress?.(data.length, data.length);
    await fs.writeFile(path(to), data);
    return { status: response.status, size: data.length, contentType: response.headers.get('content-type') };
  },
} satisfies FileStore;

await Promise.all([files.makeFolder(files.documents), files.makeFolder(files.cache)]);

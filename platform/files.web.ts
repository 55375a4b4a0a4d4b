import type { FileStore } from './files.types';

// Files are stored in the browser's private file system. Documents and cache each have a folder there.
const ROOT = 'browserfile:///';

type Folder = FileSystemDirectoryHandle & { keys(): AsyncIterableIterator<string> };
type MovableFile = FileSystemFileHandle & { move?(folder: Folder, name: string): Promise<void> };

export const isAppFile = (uri: string) => uri.startsWith(ROOT);

const segments = (uri: string) => uri.slice(ROOT.length).split('/').filter(Boolean).map(decodeURIComponent);

async function folder(parts: string[], create = false): Promise<Folder> {
  let at = await navigator.storage.getDirectory();
  for (const part of parts) at = await at.getDirectoryHandle(part, { create });
  return at as Folder;
}

async function place(uri: string) {
  const parts = segments(uri);
  const name = parts.pop();
  if (!isAppFile(uri) || name === undefined) throw new Error('Not a file of this app.');
  // On a phone, the two top folders always exist. So this creates them if they are missing.
  return { parent: await folder(parts, parts.length <= 1), name };
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError';

async function writeData(uri: string, data: string | Blob) {
  const { parent, name } = await place(uri);
  const stream = await (await parent.getFileHandle(name, { create: true })).createWritable();
  try {
    await stream.write(data);
    await stream.close();
  } catch (error) {
    await stream.abort().catch(() => {});
    throw error;
  }
}

// A file that the user has picked. The browser keeps it while the page is open.
const isChosenFile = (uri: string) => uri.startsWith('blob:');

/** Reads a file of this app, or one that the user has picked. */
export async function readFile(uri: string): Promise<Blob> {
  if (isChosenFile(uri)) return (await fetch(uri)).blob();
  const { parent, name } = await place(uri);
  return (await parent.getFileHandle(name)).getFile();
}

export const files = {
  documents: `${ROOT}documents/`,
  cache: `${ROOT}cache/`,
  async info(uri) {
    try {
      const file = await readFile(uri);
      const modifiedAt = file instanceof File ? file.lastModified : 0;
      return { exists: true, size: file.size, isFolder: false, modifiedAt };
    } catch {
      if (isChosenFile(uri)) return { exists: false, size: 0, isFolder: false, modifiedAt: 0 };
      const isFolder = await folder(segments(uri)).then(
        () => true,
        () => false,
      );
      return { exists: isFolder, size: 0, isFolder, modifiedAt: 0 };
    }
  },
  read: async (uri) => (await readFile(uri)).text(),
  readBytes: async (uri) => new Uint8Array(await (await readFile(uri)).arrayBuffer()),
  write: writeData,
  copy: async (from, to) => writeData(to, await readFile(from)),
  async move(from, to) {
    const source = await place(from);
    const target = await place(to);
    const handle: MovableFile = await source.parent.getFileHandle(source.name);
    if (handle.move) return handle.move(target.parent, target.name);
    await writeData(to, await handle.getFile());
    await source.parent.removeEntry(source.name);
  },
  async remove(uri) {
    if (isChosenFile(uri)) return URL.revokeObjectURL(uri);
    try {
      const { parent, name } = await place(uri);
      await parent.removeEntry(name, { recursive: true });
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
  },
  makeFolder: async (uri) => void (await folder(segments(uri), true)),
  async list(uri) {
    const names: string[] = [];
    try {
      for await (const name of (await folder(segments(uri))).keys()) names.push(name);
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
    return names;
  },
  async freeBytes() {
    const { quota = 0, usage = 0 } = await navigator.storage.estimate();
    return Math.max(0, quota - usage);
  },
  async download(address, to, { headers, signal, onProgress } = {}) {
    const response = await fetch(address, { headers, signal });
    const total = Number(response.headers.get('content-length')) || null;
    const data = await response.blob();
    onProgress?.(data.size, total);
    await writeData(to, data);
    return { status: response.status, size: data.size, contentType: response.headers.get('content-type') };
  },
} satisfies FileStore;

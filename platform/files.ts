import { File } from 'expo-file-system';
import * as FileSystem from 'expo-file-system/legacy';
import type { FileInfo, FileStore } from './files.types';

async function info(uri: string): Promise<FileInfo> {
  const found = await FileSystem.getInfoAsync(uri);
  if (!found.exists) return { exists: false, size: 0, isFolder: false, modifiedAt: 0 };
  return {
    exists: true,
    size: found.isDirectory ? 0 : found.size,
    isFolder: found.isDirectory,
    modifiedAt: (found.modificationTime ?? 0) * 1000,
  };
}

// React Native's AbortSignal has no throwIfAborted.
function assertWanted(signal?: AbortSignal) {
  if (signal?.aborted) throw new Error('The download was cancelled.');
}

export const files = {
  documents: FileSystem.documentDirectory ?? '',
  cache: FileSystem.cacheDirectory ?? '',
  info,
  read: (uri) => FileSystem.readAsStringAsync(uri),
  readBytes: (uri) => new File(uri).bytes(),
  write: (uri, text) => FileSystem.writeAsStringAsync(uri, text),
  move: (from, to) => FileSystem.moveAsync({ from, to }),
  copy: (from, to) => FileSystem.copyAsync({ from, to }),
  remove: (uri) => FileSystem.deleteAsync(uri, { idempotent: true }),
  makeFolder: (uri) => FileSystem.makeDirectoryAsync(uri, { intermediates: true }),
  async list(uri) {
    return (await info(uri)).isFolder ? FileSystem.readDirectoryAsync(uri) : [];
  },
  freeBytes: () => FileSystem.getFreeDiskStorageAsync(),
  async download(address, to, { headers, signal, onProgress } = {}) {
    assertWanted(signal);
    const task = FileSystem.createDownloadResumable(address, to, { headers }, (progress) =>
      onProgress?.(
        progress.totalBytesWritten,
        progress.totalBytesExpectedToWrite > 0 ? progress.totalBytesExpectedToWrite : null,
      ),
    );
    const cancel = () => void task.cancelAsync();
    signal?.addEventListener('abort', cancel);
    try {
      const result = await task.downloadAsync();
      assertWanted(signal);
      if (!result) throw new Error('The download was cancelled.');
      const { size } = await info(to);
      return { status: result.status, size, contentType: result.mimeType };
    } finally {
      signal?.removeEventListener('abort', cancel);
    }
  },
} satisfies FileStore;

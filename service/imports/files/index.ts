import { unzipSync } from 'fflate';
import { Refusal } from '../../core/http';
import { readFit } from './fit';
import { readGpx, readTcx } from './gpx';
import type { FileRecording } from './recording';

/** An archive can hold far more than it weighs. */
const MAX_BYTES = 100 * 1024 * 1024;
const MAX_FILES = 50;

const READERS = new Map<string, (content: Buffer) => FileRecording>(
  Object.entries({
    gpx: (content) => readGpx(content.toString('utf8')),
    tcx: (content) => readTcx(content.toString('utf8')),
    fit: readFit,
  }),
);

const readerOf = (name: string) => READERS.get(name.slice(name.lastIndexOf('.') + 1).toLowerCase());

export interface NamedRecording extends FileRecording {
  /** The file's name without its ending. */
  fileName: string;
}

function unpack(content: Buffer): [name: string, content: Buffer][] {
  let bytes = 0;
  let count = 0;
  const files = unzipSync(content, {
    filter({ name, originalSize }) {
      if (!readerOf(name) || name.startsWith('__MACOSX')) return false;
      bytes += originalSize;
      count += 1;
      if (bytes > MAX_BYTES || count > MAX_FILES) throw new Refusal(413, 'This archive holds too much.');
      return true;
    },
  });
  return Object.entries(files).map(([name, data]) => [name, Buffer.from(data)]);
}

/** The recordings in a file or an archive of files; those without a track are left out. */
export function readActivityFile(name: string, content: Buffer): NamedRecording[] {
  const isArchive = /\.zip$/i.test(name);
  if (!isArchive && !readerOf(name)) throw new Refusal(415, 'Choose a GPX, FIT, TCX or ZIP file.');
  try {
    const files: [string, Buffer][] = isArchive ? unpack(content) : [[name, content]];
    return files
      .map(([path, data]) => ({
        ...readerOf(path)!(data),
        fileName: path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, ''),
      }))
      .filter(({ points }) => points.length > 1);
  } catch (error) {
    if (error instanceof Refusal) throw error;
    throw new Refusal(422, 'This file is damaged and could not be read.');
  }
}

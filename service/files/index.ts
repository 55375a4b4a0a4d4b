import { gunzipSync } from 'node:zlib';
import { unzipSync } from 'fflate';
import { Refusal } from '../core/http';
import { readFit } from './fit';
import { readGpx, readTcx } from './gpx';
import { type FileRecording, joinRecordings, outingsOf } from './recording';
import { textOf } from './text';

export { trackOf } from './recording';

/** For archives: unpacked files can be huge, and finding each file means reading from the start. */
const MAX_BYTES = 100 * 1024 * 1024;
const MAX_FILES = 1000;
const TOO_MUCH = 'A ZIP file can hold up to 1,000 activities, and 100 MB in total.';

const READERS = new Map<string, (content: Buffer) => FileRecording[]>([
  ['gpx', (content) => readGpx(textOf(content))],
  ['tcx', (content) => readTcx(textOf(content))],
  ['fit', (content) => [readFit(content)]],
]);

/** In the archives that Strava gives its users, most files are compressed on their own, such as "1234.fit.gz". */
const GZIPPED = /\.gz$/i;

const readerOf = (name: string) => READERS.get(name.slice(name.lastIndexOf('.') + 1).toLowerCase());

export interface NamedRecording extends FileRecording {
  /** The file's name without its extension. */
  fileName: string;
}

/** Reports any error while reading a file as a damaged file. */
function readSafely<Result>(read: () => Result): Result {
  try {
    return read();
  } catch (error) {
    if (error instanceof Refusal) throw error;
    throw new Refusal(422, 'This file is damaged and could not be read.');
  }
}

function gunzip(file: Buffer, maxBytes: number): Buffer {
  try {
    return gunzipSync(file, { maxOutputLength: maxBytes });
  } catch (error) {
    throw error instanceof RangeError ? new Refusal(413, TOO_MUCH) : error;
  }
}

/** The activity files of an archive. Each is unpacked separately, so a damaged one affects no other. */
function unpack(archive: Buffer): [name: string, unpacked: () => Buffer][] {
  const names = new Set<string>();
  let bytes = 0;
  unzipSync(archive, {
    filter({ name, originalSize }) {
      if (!readerOf(name.replace(GZIPPED, '')) || name.startsWith('__MACOSX')) return false;
      names.add(name);
      bytes += originalSize;
      if (bytes > MAX_BYTES || names.size > MAX_FILES) throw new Refusal(413, TOO_MUCH);
      return false;
    },
  });
  return [...names].map((wanted) => [
    wanted.replace(GZIPPED, ''),
    () => {
      const file = Buffer.from(unzipSync(archive, { filter: ({ name }) => name === wanted })[wanted]!);
      if (!GZIPPED.test(wanted)) return file;
      const content = gunzip(file, MAX_BYTES - bytes);
      bytes += content.length;
      return content;
    },
  ]);
}

/** The outings in a file or a ZIP archive. Those without a track are left out. */
export function readActivityFile(name: string, content: Buffer): NamedRecording[] {
  const isArchive = /\.zip$/i.test(name);
  if (!isArchive && !readerOf(name)) throw new Refusal(415, 'Choose a GPX, FIT, TCX or ZIP file.');
  const files = isArchive ? readSafely(() => unpack(content)) : [[name, () => content] as const];
  let refusal: unknown;
  const outings = files.flatMap(([path, unpacked]) => {
    const fileName = path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, '');
    try {
      return readSafely(() => outingsOf(readerOf(path)!(unpacked())))
        .filter(({ points }) => points.length > 1)
        .map((outing) => ({ ...outing, fileName }));
    } catch (error) {
      // The archive as a whole is too large.
      if (error instanceof Refusal && error.status === 413) throw error;
      refusal = error;
      return [];
    }
  });
  if (outings.length === 0 && refusal) throw refusal;
  return outings;
}

/** All tracks of a GPX file, joined into one recording. */
export const readWholeGpx = (content: Buffer): FileRecording =>
  readSafely(() => joinRecordings(readGpx(textOf(content))));

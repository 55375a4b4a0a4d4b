import { crc32 } from 'node:zlib';
import { fileTypeOf } from './fileTypes';

/**
 * The bytes right before the Exif data. JPEG and most HEIC files have a marker there, other HEIC files have
 * four zeros. PNG has the chunk's name, and WebP has the name and the length.
 */
const BEFORE_NOTES = /(?:Exif\0\0|\0{4}|eXIf|EXIF.{4})(?=II\*\0|MM\0\*)/s;

const PLACE_BLOCK = 0x8825;
/** A GPS block has no more entries. A malicious file may claim thousands, which would take long to read. */
const MAX_PLACE_VALUES = 32;
/** The length of a value in bytes, by its Exif type number. */
const VALUE_BYTES = [1, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8];

/** Fills the values in the GPS block with zeros. No other byte changes or moves. */
function blankPlace(notes: Buffer) {
  const data = new DataView(notes.buffer, notes.byteOffset, notes.length);
  const isLittleEndian = notes[0] === 0x49;
  // Exif data may be cut off. Missing bytes count as zeros.
  const short = (at: number) => (at + 2 <= notes.length ? data.getUint16(at, isLittleEndian) : 0);
  const long = (at: number) => (at + 4 <= notes.length ? data.getUint32(at, isLittleEndian) : 0);
  const entriesOf = (block: number) =>
    Array.from({ length: short(block) }, (_, index) => block + 2 + index * 12);

  const place = entriesOf(long(4)).find((entry) => short(entry) === PLACE_BLOCK);
  if (place === undefined) return;
  for (const entry of entriesOf(long(place + 8)).slice(0, MAX_PLACE_VALUES)) {
    const length = long(entry + 4) * (VALUE_BYTES[short(entry + 2)] ?? 1);
    // Values of up to four bytes are stored in the entry itself.
    const start = length > 4 ? long(entry + 8) : entry + 8;
    notes.subarray(start, start + length).fill(0);
  }
}

/**
 * Positions that are written as text. Videos have "+54.6001-003.1301/". Edited pictures have a name before
 * the position, as in `GPSLatitude="54,36.006N"`.
 */
const WRITTEN_PLACE = /[+-]\d\d\.\d{3,}[+-]\d{3}\.\d{3,}|GPSL(?:at|ong)itude(?:="|>)[^"<]{1,40}/gi;

/** PNG files have a checksum after each chunk, which must match the changed data. */
function renewChecksums(png: Buffer) {
  for (let at = 8; at + 12 <= png.length; ) {
    const end = at + 8 + png.readUInt32BE(at);
    if (end + 4 > png.length) return;
    png.writeUInt32BE(crc32(png.subarray(at + 4, end)), end);
    at = end + 4;
  }
}

/** Removes the position from a picture or video: it may show the user's home, which the walk's map hides. */
export function stripLocation(content: Buffer): Buffer {
  const type = fileTypeOf(content) ?? '';
  if (!/^(image|video)/.test(type)) return content;
  const text = content.toString('latin1');
  const picture = Buffer.from(content);
  for (const { 0: place, index } of text.matchAll(WRITTEN_PLACE)) {
    picture.write(place.replace(/\d/g, '0'), index, 'latin1');
  }
  const notes = BEFORE_NOTES.exec(text);
  if (notes) blankPlace(picture.subarray(notes.index + notes[0].length));
  if (type === 'image/png') renewChecksums(picture);
  return picture;
}

import { crc32 } from 'node:zlib';
import { fileTypeOf } from './fileTypes';

/**
 * What a camera's notes in a picture begin behind: a mark in JPEG files and in most of HEIC, four zeros in the rest of
 * those, the name of a chunk in PNG, and in WebP with the chunk's length after it.
 */
const BEFORE_NOTES = /(?:Exif\0\0|\0{4}|eXIf|EXIF.{4})(?=II\*\0|MM\0\*)/s;

const PLACE_BLOCK = 0x8825;
/** The block has no more. A file that claims others would only take time. */
const MOST_PLACE_VALUES = 32;
/** How long one value is, by the number of its type. */
const VALUE_BYTES = [1, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8];

/** Fills the values of the notes' GPS block with zeros. All else stays as it is, and where it is. */
function blankPlace(notes: Buffer) {
  const data = new DataView(notes.buffer, notes.byteOffset, notes.length);
  const isLittleEndian = notes[0] === 0x49;
  // Notes that are cut off go on with zeros.
  const short = (at: number) => (at + 2 <= notes.length ? data.getUint16(at, isLittleEndian) : 0);
  const long = (at: number) => (at + 4 <= notes.length ? data.getUint32(at, isLittleEndian) : 0);
  const entriesOf = (block: number) =>
    Array.from({ length: short(block) }, (_, index) => block + 2 + index * 12);

  const place = entriesOf(long(4)).find((entry) => short(entry) === PLACE_BLOCK);
  if (place === undefined) return;
  for (const entry of entriesOf(long(place + 8)).slice(0, MOST_PLACE_VALUES)) {
    const length = long(entry + 4) * (VALUE_BYTES[short(entry + 2)] ?? 1);
    // Up to four bytes stand in the entry itself.
    const start = length > 4 ? long(entry + 8) : entry + 8;
    notes.subarray(start, start + length).fill(0);
  }
}

/** In words it stands in videos, "+54.6001-003.1301/", and behind a name where a picture was worked on: "54,36.006N". */
const WRITTEN_PLACE = /[+-]\d\d\.\d{3,}[+-]\d{3}\.\d{3,}|GPSL(?:at|ong)itude(?:="|>)[^"<]{1,40}/gi;

/** PNG files have a checksum after each chunk. */
function renewChecksums(png: Buffer) {
  for (let at = 8; at + 12 <= png.length; ) {
    const end = at + 8 + png.readUInt32BE(at);
    if (end + 4 > png.length) return;
    png.writeUInt32BE(crc32(png.subarray(at + 4, end)), end);
    at = end + 4;
  }
}

/**
 * A file as it was sent, but no picture or video tells where it was taken: that may be the doorstep which the track
 * beside it hides.
 */
export function withoutPlace(content: Buffer): Buffer {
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

import { crc32 } from 'node:zlib';
import { expect, test } from 'vitest';
import { createTestService } from '../testing';

/** Exif data with the camera's orientation and, if `hasPlace`, the latitude 54° 34′ 12.5″ north. */
function notes(hasPlace: boolean, isLittleEndian = false) {
  const data = new DataView(new ArrayBuffer(92));
  const short = (at: number, value: number) => data.setUint16(at, value, isLittleEndian);
  const long = (at: number, value: number) => data.setUint32(at, value, isLittleEndian);
  function entry(at: number, tag: number, type: number, count: number, value: number) {
    short(at, tag);
    short(at + 2, type);
    long(at + 4, count);
    long(at + 8, value);
  }
  data.setUint16(0, isLittleEndian ? 0x4949 : 0x4d4d);
  short(2, 42);
  long(4, 8);
  short(8, 2);
  entry(10, 0x0112, 4, 1, 6);
  entry(22, 0x8825, 4, 1, 38);
  short(38, 2);
  entry(40, 0, 1, 4, hasPlace ? 0x02030000 : 0);
  entry(52, 2, 5, 3, 68);
  if (hasPlace) for (const [at, value] of [54, 1, 34, 1, 1250, 100].entries()) long(68 + at * 4, value);
  return Buffer.from(data.buffer);
}

const long = (value: number) => Buffer.from([0, 0, 0, value]);
const bytes = (...parts: (Buffer | string)[]) =>
  Buffer.concat(parts.map((part) => (typeof part === 'string' ? Buffer.from(part, 'latin1') : part)));

function png(content: Buffer) {
  const checksum = Buffer.alloc(4);
  checksum.writeUInt32BE(crc32(bytes('eXIf', content)));
  return bytes('\x89PNG\r\n\x1a\n', long(content.length), 'eXIf', content, checksum);
}

const jpeg = (content: Buffer) => bytes('\xff\xd8\xff\xe1\0\x64Exif\0\0', content, '\xff\xd9');

test.each<[kind: string, file: (hasPlace: boolean) => Buffer]>([
  ['JPEG', (hasPlace) => jpeg(notes(hasPlace))],
  ['JPEG of little ends', (hasPlace) => jpeg(notes(hasPlace, true))],
  [
    'JPEG that was worked on',
    (hasPlace) =>
      bytes('\xff\xd8\xff', `<x exif:GPSLatitude="${hasPlace ? '54,36.006N' : '00,00.000N'}" y="7"/>`),
  ],
  ['PNG', (hasPlace) => png(notes(hasPlace))],
  ['WebP', (hasPlace) => bytes('RIFF\x70\0\0\0WEBPEXIF\x5c\0\0\0', notes(hasPlace))],
  ['HEIC of a phone', (hasPlace) => bytes('\0\0\0\x0cftypheic', long(6), 'Exif\0\0', notes(hasPlace))],
  ['HEIC of a converter', (hasPlace) => bytes('\0\0\0\x0cftypheic', long(0), notes(hasPlace))],
  [
    'video',
    (hasPlace) => bytes('\0\0\0\x0cftypmp42\xa9xyz', hasPlace ? '+54.6001-003.1301/' : '+00.0000-000.0000/'),
  ],
])('a %s doesn’t tell where it was taken, and is the same otherwise', async (_, file) => {
  const { app, send, signIn } = createTestService();
  const owner = await signIn();
  for (const path of ['/activity/1/photos', '/messages/upload']) {
    const body = new FormData();
    body.append('file', new File([new Uint8Array(file(true))], 'cairn'));
    const sent = (await send('POST', path, { ...owner, body })).body;
    const kept = await app.request(sent.url, { headers: { Authorization: `Bearer ${owner.token}` } });
    expect(Buffer.from(await kept.arrayBuffer())).toEqual(file(false));
  }
});

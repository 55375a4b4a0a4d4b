import { crc32 } from 'node:zlib';
import { expect, test } from 'vitest';
import { client } from '../testing';

/** A camera's notes: how it was held, and that it stood at 54° 34′ 12.5″ north. */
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

test.each<[kind: string, picture: (notes: Buffer) => Buffer, isLittleEndian?: boolean]>([
  ['JPEG', (content) => bytes('\xff\xd8\xff\xe1\0\x64Exif\0\0', content, '\xff\xd9')],
  ['JPEG of little ends', (content) => bytes('\xff\xd8\xff\xe1\0\x64Exif\0\0', content, '\xff\xd9'), true],
  ['PNG', png],
  ['WebP', (content) => bytes('RIFF\x70\0\0\0WEBPEXIF\x5c\0\0\0', content)],
  ['HEIC of a phone', (content) => bytes('\0\0\0\x0cftypheic', long(6), 'Exif\0\0', content)],
  ['HEIC of a converter', (content) => bytes('\0\0\0\x0cftypheic', long(0), content)],
])('a %s doesn’t tell where it was taken, and is the same otherwise', async (_, picture, isLittleEndian) => {
  const { app, send, signIn } = client();
  const owner = await signIn();
  for (const path of ['/activity/1/photos', '/api/forum/upload']) {
    const body = new FormData();
    body.append('file', new File([new Uint8Array(picture(notes(true, isLittleEndian)))], 'cairn'));
    const sent = (await send('POST', path, { ...owner, body })).body;
    const kept = await app.request(sent.url ?? sent.attachment.url, {
      headers: { Authorization: `Bearer ${owner.token}` },
    });
    expect(Buffer.from(await kept.arrayBuffer())).toEqual(picture(notes(false, isLittleEndian)));
  }
});

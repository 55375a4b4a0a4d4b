import { files } from '@/platform/files';

const LATIN_1 = /^[^>]*?\sencoding\s*=\s*["'](?:iso-8859-1|latin-?1|windows-1252)["']/i;
/** How UTF-16 text begins when it is decoded as UTF-8: with two replacement characters or a zero byte. */
const TWO_BYTES = /^(?:\ufffd{2}|<?\0)/;

/** Builds a string from character codes, in chunks, because a function takes only so many arguments. */
function textOf(codes: Uint8Array | Uint16Array): string {
  const parts: string[] = [];
  for (let at = 0; at < codes.length; at += 4096) {
    parts.push(String.fromCharCode(...codes.subarray(at, at + 4096)));
  }
  return parts.join('');
}

function lettersOf(bytes: Uint8Array): Uint16Array {
  const isLittleEndian = bytes[0] === 0xff || bytes[0] === 0x3c;
  const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return Uint16Array.from({ length: bytes.length >> 1 }, (_, at) => data.getUint16(at * 2, isLittleEndian));
}

/**
 * Reads an XML file in the encoding that it declares. Nearly all are UTF-8, which the phone itself decodes
 * much faster. Phones differ in which other encodings they support, so those are decoded here.
 */
export async function readXmlFile(uri: string): Promise<string> {
  const text = await files.read(uri);
  if (TWO_BYTES.test(text)) return textOf(lettersOf(await files.readBytes(uri)));
  return LATIN_1.test(text.slice(0, 200)) ? textOf(await files.readBytes(uri)) : text;
}

import { files } from '@/platform/files';

const LATIN_1 = /^[^>]*?\sencoding\s*=\s*["'](?:iso-8859-1|latin-?1|windows-1252)["']/i;
/** How text of two bytes a letter begins when it is read as UTF-8: with two broken letters or a zero byte. */
const TWO_BYTES = /^(?:\ufffd{2}|<?\0)/;

/** Makes a text of the numbers of its letters, as many at once as a function takes. */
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
 * The text of an XML file by the encoding that it declares. Nearly all are UTF-8, which phones read much faster by
 * themselves; what else they decode differs from phone to phone.
 */
export async function readXmlFile(uri: string): Promise<string> {
  const text = await files.read(uri);
  if (TWO_BYTES.test(text)) return textOf(lettersOf(await files.readBytes(uri)));
  return LATIN_1.test(text.slice(0, 200)) ? textOf(await files.readBytes(uri)) : text;
}

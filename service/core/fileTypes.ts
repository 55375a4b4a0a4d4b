export type FileKind = 'image' | 'video' | 'audio' | 'gpx' | 'file';

const FTYP_BRANDS: [brands: RegExp, type: string][] = [
  [/^(heic|heix)/, 'image/heic'],
  [/^(mif1|msf1)/, 'image/heif'],
  [/^M4A/, 'audio/mp4'],
  [/^qt/, 'video/quicktime'],
  [/^(isom|iso[2-6]|mp4[12]|avc1|M4V|3gp|dash|MSNV)/, 'video/mp4'],
];

/** The type that the file's first bytes show. Phones go by the file's name, which may be wrong. */
export function fileTypeOf(content: Buffer): string | undefined {
  const mark = content.toString('latin1', 0, 12);
  if (mark.startsWith('\xff\xd8\xff')) return 'image/jpeg';
  if (mark.startsWith('\x89PNG\r\n\x1a\n')) return 'image/png';
  if (mark.startsWith('RIFF') && mark.endsWith('WEBP')) return 'image/webp';
  if (mark.startsWith('RIFF') && mark.endsWith('WAVE')) return 'audio/wav';
  if (mark.startsWith('GIF8')) return 'image/gif';
  if (mark.startsWith('OggS')) return 'audio/ogg';
  if (mark.startsWith('ID3') || /^\xff[\xe2-\xfd]/.test(mark)) return 'audio/mpeg';
  if (mark.startsWith('%PDF-')) return 'application/pdf';
  if (mark.startsWith('\x1a\x45\xdf\xa3')) return 'video/webm';
  if (/<gpx[\s>]/i.test(content.toString('utf8', 0, 2000))) return 'application/gpx+xml';
  if (mark.slice(4, 8) !== 'ftyp') return;
  return FTYP_BRANDS.find(([brands]) => brands.test(mark.slice(8)))?.[1];
}

export function kindOf(type: string): FileKind {
  const [family] = type.split('/');
  if (family === 'image' || family === 'video' || family === 'audio') return family;
  return type === 'application/gpx+xml' ? 'gpx' : 'file';
}

const DECLARED = /^[^>]*?\sencoding\s*=\s*["']([\w.:-]+)/;

/** Recognises UTF-16 by the first bytes. What such files declare is often wrong. */
function widthOf([first, second]: Buffer): string | undefined {
  if ((first === 0xff && second === 0xfe) || (first === 0x3c && second === 0)) return 'utf-16le';
  if ((first === 0xfe && second === 0xff) || (first === 0 && second === 0x3c)) return 'utf-16be';
  return;
}

/** The text of an XML file, decoded with the encoding that the file declares. */
export function textOf(content: Buffer): string {
  const declared = DECLARED.exec(content.toString('latin1', 0, 200))?.[1] ?? 'utf-8';
  const encoding = widthOf(content) ?? (/^utf-?16/i.test(declared) ? 'utf-8' : declared);
  try {
    return new TextDecoder(encoding).decode(content);
  } catch {
    return content.toString('utf8');
  }
}

/** The size of a text in a file, in bytes. */
export const utf8Length = (text: string): number => new TextEncoder().encode(text).length;

/** Encodes the text only if it may be too long: a character takes at most three bytes. */
export const isLongerThanBytes = (text: string, bytes: number): boolean =>
  text.length * 3 > bytes && utf8Length(text) > bytes;

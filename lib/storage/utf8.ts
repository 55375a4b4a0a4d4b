/** The bytes a text takes in a file. */
export const utf8Length = (text: string): number => new TextEncoder().encode(text).length;

/** Most texts are short enough to know that they fit without encoding them: a character takes three bytes at most. */
export const isLongerThan = (text: string, bytes: number): boolean =>
  text.length * 3 > bytes && utf8Length(text) > bytes;

export interface Clipboard {
  /** Rejects when nothing could be copied. */
  write(text: string): Promise<void>;
}

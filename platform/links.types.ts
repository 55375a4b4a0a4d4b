export interface Links {
  /** The link that opened the app, or null. */
  opening(): Promise<string | null>;
  /** Opens an address in the browser or the app that it belongs to; rejects when nothing can. */
  open(address: string): Promise<void>;
}

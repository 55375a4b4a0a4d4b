export interface Links {
  /** The link that opened the app, or null. */
  opening(): Promise<string | null>;
  /** False where the address bar has opened a page by itself, which then stays. */
  isAtStart(): boolean;
  /** Opens an address in the browser or the app that it belongs to; rejects when nothing can. */
  open(address: string): Promise<void>;
}

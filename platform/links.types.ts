export interface Links {
  /** The link that opened the app, or null. */
  opening(): Promise<string | null>;
  /** False in a browser that was opened at another address than the start page. The app then stays there. */
  isAtStart(): boolean;
  /** Opens an address in the browser, or in the app that it belongs to. Rejects if nothing can open it. */
  open(address: string): Promise<void>;
}

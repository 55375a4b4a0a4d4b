export interface Browser {
  /** Shows a web page over the app. Resolves when the user is back, and rejects if the page can't open. */
  visit(page: string): Promise<void>;
}

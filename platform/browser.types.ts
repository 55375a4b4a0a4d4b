export interface Browser {
  /** Shows a web page over the app; ends when the user is back. Rejects when it can't open. */
  visit(page: string): Promise<void>;
}

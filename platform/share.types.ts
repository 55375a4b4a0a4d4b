export interface SharedText {
  /** Subject, for apps that have one. */
  title?: string;
  message?: string;
  /** Link; added below a message that doesn't hold it. */
  url?: string;
}

export interface Share {
  /** Ends when the sheet has closed, whatever the user chose. Rejects when it can't open. */
  text(text: SharedText): Promise<void>;
  canShareFiles(): Promise<boolean>;
  /**
   * Hands a file to an app of the user's choice; a browser saves it. The app may read it later: it gets a copy, and the
   * file itself can be removed at once. Rejects when the sheet can't open.
   */
  file(uri: string, options: { type: string; title?: string; name?: string }): Promise<void>;
  /** Removes such copies: the apps have read them by now. */
  forgetFiles(): Promise<void>;
}

export interface SharedText {
  /** The subject, for apps that have one, such as e-mail. */
  title?: string;
  message?: string;
  /** A link. Where it can't be shared separately, it is added to the message, unless it is already there. */
  url?: string;
}

export interface Share {
  /** Resolves when the share sheet has closed, whatever the user chose. Rejects if it can't open. */
  text(text: SharedText): Promise<void>;
  canShareFiles(): Promise<boolean>;
  /**
   * Shares a file with an app that the user chooses. In a browser, it downloads the file instead. The other
   * app gets a copy, so the original can be removed at once. Rejects if the share sheet can't open.
   */
  file(uri: string, options: { type: string; title?: string; name?: string }): Promise<void>;
  /** Removes the copies that `file` has made. Call it later, when the other apps have read them. */
  forgetFiles(): Promise<void>;
}

export interface AuthSessions {
  /**
   * Opens the sign-in page of another site. Resolves to the link with which that page returns to the app, or
   * to null if the user closes the page.
   */
  open(page: string): Promise<string | null>;
  /** Passes such a link to the session that is waiting for it. Resolves to false if there is none. */
  passOn(address: string): Promise<boolean>;
}

export interface AuthSessions {
  /**
   * Opens a page on which the user signs in somewhere else. Resolves to the address with which that page sends the
   * user back to "auth/google", or to null when the user closes it.
   */
  open(page: string): Promise<string | null>;
  /** Offers such an address, when it arrives as a link, to the session that waits for it. False when none does. */
  passOn(address: string): Promise<boolean>;
}

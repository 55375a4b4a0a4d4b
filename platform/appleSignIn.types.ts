export interface AppleCredential {
  identityToken: string | null;
  authorizationCode: string | null;
  userIdentifier: string | null;
  /** Formatted the way the phone writes names. Apple sends the name only at the first sign-in. */
  fullName: string | null;
}

export interface AppleSignIn {
  isAvailable(): Promise<boolean>;
  /** Resolves to null when the user cancels. */
  ask(nonce: string): Promise<AppleCredential | null>;
}

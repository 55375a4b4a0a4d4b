export interface AppleCredential {
  identityToken: string | null;
  authorizationCode: string | null;
  userIdentifier: string | null;
  /** As the phone writes names; Apple gives it at the first sign-in only. */
  fullName: string | null;
}

export interface AppleSignIn {
  isAvailable(): Promise<boolean>;
  /** Resolves to null when the user cancels. */
  ask(nonce: string): Promise<AppleCredential | null>;
}

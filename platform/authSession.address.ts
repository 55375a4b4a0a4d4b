/** Where a sign-in on another site sends the user back to. */
export const GOOGLE_REDIRECT_URI = 'scarrowdenapp://auth/google';

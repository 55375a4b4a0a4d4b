/** The link with which Google's sign-in returns to the app. */
export const GOOGLE_REDIRECT_URI = 'scarrowdenapp://auth/google';

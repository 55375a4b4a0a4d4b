import { isPlausibleEmailAddress } from './email';

export const SIGN_UP_PASSWORD_MIN_LENGTH = 12;
export const SIGN_UP_PASSWORD_MAX_LENGTH = 64;
export const NAME_MAX_LENGTH = 50;
export const EMAIL_MAX_LENGTH = 254;

export interface SignUpForm {
  name: string;
  email: string;
  password: string;
  confirmation: string;
}

const IMPLAUSIBLE_EMAIL = 'Please enter a valid email address.';

/** What the user must correct before the form can be sent, or null. */
export function signInProblem(email: string, password: string): string | null {
  if (!email.trim() || !password) return 'Please enter your email and password.';
  return isPlausibleEmailAddress(email) ? null : IMPLAUSIBLE_EMAIL;
}

export function passwordResetProblem(email: string): string | null {
  if (!email.trim()) return 'Enter your email address first, then tap "Forgot password".';
  return isPlausibleEmailAddress(email) ? null : IMPLAUSIBLE_EMAIL;
}

export function signUpProblem({ name, email, password, confirmation }: SignUpForm): string | null {
  if (!name.trim()) return 'Please enter your full name.';
  if (name.trim().length > NAME_MAX_LENGTH) {
    return `Use no more than ${NAME_MAX_LENGTH} characters for your name.`;
  }
  if (!email.trim()) return 'Please enter your email address.';
  if (!isPlausibleEmailAddress(email)) return IMPLAUSIBLE_EMAIL;
  if (password.length < SIGN_UP_PASSWORD_MIN_LENGTH) {
    return `Use at least ${SIGN_UP_PASSWORD_MIN_LENGTH} characters.`;
  }
  if (password.length > SIGN_UP_PASSWORD_MAX_LENGTH) {
    return `Use no more than ${SIGN_UP_PASSWORD_MAX_LENGTH} characters.`;
  }
  return password === confirmation ? null : 'Your passwords do not match.';
}

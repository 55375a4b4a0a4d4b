import { Refusal } from '../core/http';

const MAX_EMAIL_LENGTH = 254;

export function readEmail(value: unknown): string {
  const email = typeof value === 'string' ? value.trim().toLowerCase() : '';
  if (email.length > MAX_EMAIL_LENGTH || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) {
    throw new Refusal(400, 'Please enter a valid email address.');
  }
  return email;
}

export function readNewPassword(value: unknown): string {
  if (typeof value !== 'string' || value.length < 12 || value.length > 64) {
    throw new Refusal(400, 'Use a password of 12 to 64 characters.');
  }
  return value;
}

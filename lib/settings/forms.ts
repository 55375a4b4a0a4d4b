import { readNumber } from '@/lib/api/read';

/** Tells the user why a form can't be sent. */
export interface Problem {
  title: string;
  message: string;
}

/** The request body of a valid form, or the problem with an invalid one. */
type Checked<Body> = { body: Body; problem?: undefined } | { problem: Problem; body?: undefined };

const isWithin = (value: number | undefined, from: number, to: number): value is number =>
  value !== undefined && value >= from && value <= to;

/** Null for an empty field, undefined for a text that isn't a number. */
const typed = (text: string) => (text === '' ? null : readNumber(text));

interface PhysicalTexts {
  weightKg: string;
  heightCm: string;
  age: string;
  gender: string;
}

interface PhysicalInfo {
  weightKg: number | null;
  heightCm: number | null;
  age: number | null;
  gender: string;
}

export function readPhysicalInfo({ gender, ...texts }: PhysicalTexts): Checked<PhysicalInfo> {
  const weightKg = typed(texts.weightKg);
  const heightCm = typed(texts.heightCm);
  const age = typed(texts.age);
  const problem = (title: string, message: string) => ({ problem: { title, message } });
  if (weightKg !== null && !isWithin(weightKg, 30, 250)) {
    return problem('Check your weight', 'Weight must be between 30 and 250 kg.');
  }
  if (heightCm !== null && !isWithin(heightCm, 100, 250)) {
    return problem('Check your height', 'Height must be between 100 and 250 cm.');
  }
  if (age !== null && !(Number.isInteger(age) && isWithin(age, 13, 110))) {
    return problem('Check your age', 'Age must be a whole number between 13 and 110.');
  }
  return { body: { weightKg, heightCm, age, gender } };
}

export interface ZoneTexts {
  label: string;
  lat: string;
  lng: string;
  radius: string;
}

export const NEW_ZONE: ZoneTexts = { label: 'Home', lat: '', lng: '', radius: '200' };

/**
 * Accepts a decimal comma, which many people in Europe type. If the number were cut off at the comma, the
 * zone would protect a place kilometres away.
 */
const typedDegrees = (text: string) => (text.trim() === '' ? undefined : readNumber(text.replace(',', '.')));

export interface NewZone {
  label: string;
  lat: number;
  lng: number;
  radiusMetres: number;
}

export function readZone({ label, ...texts }: ZoneTexts): Checked<NewZone> {
  const lat = typedDegrees(texts.lat);
  const lng = typedDegrees(texts.lng);
  const radius = readNumber(texts.radius);
  if (!isWithin(lat, -90, 90) || !isWithin(lng, -180, 180)) {
    return {
      problem: {
        title: 'Check the location',
        message: 'Enter a latitude from −90 to 90 and a longitude from −180 to 180.',
      },
    };
  }
  if (!isWithin(radius, 50, 500)) {
    return {
      problem: {
        title: 'Check the radius',
        message: 'Privacy-zone radius must be between 50 and 500 metres.',
      },
    };
  }
  return { body: { label: label.trim() || 'Home', lat, lng, radiusMetres: Math.round(radius) } };
}

interface Passwords {
  currentPassword: string;
  newPassword: string;
  confirmation: string;
}

export function passwordProblem({ currentPassword, newPassword, confirmation }: Passwords): Problem | null {
  if (!currentPassword || newPassword.length < 12) {
    return {
      title: 'Check your password',
      message: 'Enter your current password and a new password of at least 12 characters.',
    };
  }
  if (newPassword.length > 64) {
    return {
      title: 'Check your password',
      message: 'Use no more than 64 characters for your new password.',
    };
  }
  return newPassword === confirmation
    ? null
    : { title: 'Passwords do not match', message: 'Re-enter the same new password in both fields.' };
}

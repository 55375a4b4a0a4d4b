import { asText } from '@/lib/api/read';

export const FORUM_GREEN = '#5d7a52';

/** A colour as the service writes them, with 3, 5, 6 or 8 digits. */
const COLOUR = /^#[\da-f]{3}(?:[\da-f]{3})?(?:[\da-f]{2})?$/i;

export function safeColour(value: unknown, fallback = FORUM_GREEN): string {
  const colour = asText(value)?.trim();
  return colour && COLOUR.test(colour) ? colour : fallback;
}

/** The "#rrggbb" of such a colour, which tints are made of. */
export function drawnColour(colour: string): string {
  const digits = safeColour(colour).slice(1);
  return digits.length >= 6 ? `#${digits.slice(0, 6)}` : `#${digits.slice(0, 3).replace(/./g, '$&$&')}`;
}

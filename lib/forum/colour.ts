import { readColour, toSixDigitColour } from '@/lib/ui/colour';

export const FORUM_GREEN = '#5d7a52';

export const safeColour = (value: unknown): string => readColour(value) ?? FORUM_GREEN;

/** Converts a colour from the service to "#rrggbb". */
export const toHexColour = (colour: string): string => toSixDigitColour(colour) ?? FORUM_GREEN;

import { readColour, sixDigitColour } from '@/lib/ui/colour';

export const FORUM_GREEN = '#5d7a52';

export const safeColour = (value: unknown): string => readColour(value) ?? FORUM_GREEN;

/** The "#rrggbb" of such a colour. */
export const drawnColour = (colour: string): string => sixDigitColour(colour) ?? FORUM_GREEN;

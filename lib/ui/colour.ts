/** The red, green and blue of "#rrggbb". */
function channels(colour: string): [number, number, number] {
  const value = Number.parseInt(colour.slice(1), 16);
  return [(value >> 16) & 255, (value >> 8) & 255, value & 255];
}

/** The hex colours that the service sends: 3 or 6 digits, each with or without digits for opacity. */
const SERVICE_COLOUR = /^#(?:([\da-f]{3})|([\da-f]{6}))(?:[\da-f]{2})?$/i;

/** The colour if it is one that the service may send, otherwise null. */
export function readColour(value: unknown): string | null {
  const colour = typeof value === 'string' ? value.trim() : '';
  return SERVICE_COLOUR.test(colour) ? colour : null;
}

/** Converts a colour from the service to "#rrggbb", without its opacity. Null if it isn't a colour. */
export function toSixDigitColour(colour: string | null | undefined): string | null {
  const [, short, long] = SERVICE_COLOUR.exec(colour ?? '') ?? [];
  if (short) return `#${short.replace(/./g, '$&$&')}`;
  return long ? `#${long}` : null;
}

/** The value if it is a "#rrggbb" string, otherwise null. */
export const readSixDigitColour = (value: unknown): string | null =>
  typeof value === 'string' && /^#[\da-f]{6}$/i.test(value) ? value : null;

/** Turns "#rrggbb" into "rgba(…)". The opacity is copied as given: "0.10" stays "0.10". */
export const withOpacity = (colour: string, opacity: number | string) =>
  `rgba(${channels(colour).join(',')},${opacity})`;

/** Backgrounds that are brighter than this, on a scale from 0 to 255, get dark text. */
const LIGHT_BACKGROUND = 126;

/** The text colour that is readable on a "#rrggbb" background. */
export function textColourOn(background: string): string {
  const [red, green, blue] = channels(background);
  return 0.299 * red + 0.587 * green + 0.114 * blue > LIGHT_BACKGROUND ? '#111111' : '#ffffff';
}

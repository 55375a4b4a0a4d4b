/** The red, green and blue of "#rrggbb". */
function channels(colour: string): [number, number, number] {
  const value = Number.parseInt(colour.slice(1), 16);
  return [(value >> 16) & 255, (value >> 8) & 255, value & 255];
}

/** Short and long ones, each with or without two digits of opacity. */
const OF_SERVICE = /^#(?:([\da-f]{3})|([\da-f]{6}))(?:[\da-f]{2})?$/i;

/** A colour as the service writes it, or null. */
export function readColour(value: unknown): string | null {
  const colour = typeof value === 'string' ? value.trim() : '';
  return OF_SERVICE.test(colour) ? colour : null;
}

/** Such a colour as "#rrggbb", which tints are made of; null for any other. */
export function sixDigitColour(colour: string | null | undefined): string | null {
  const [, short, long] = OF_SERVICE.exec(colour ?? '') ?? [];
  if (short) return `#${short.replace(/./g, '$&$&')}`;
  return long ? `#${long}` : null;
}

/** A text that is "#rrggbb" already, or null. */
export const readTint = (value: unknown): string | null =>
  typeof value === 'string' && /^#[\da-f]{6}$/i.test(value) ? value : null;

/** A "#rrggbb" colour at an opacity, which is written as given: "0.10" stays "0.10". */
export const withOpacity = (colour: string, opacity: number | string) =>
  `rgba(${channels(colour).join(',')},${opacity})`;

/** Light texts lose themselves on light grounds. */
const LIGHT_GROUND = 126;

/** Of a text on a ground in any "#rrggbb" colour. */
export function textOn(ground: string): string {
  const [red, green, blue] = channels(ground);
  return 0.299 * red + 0.587 * green + 0.114 * blue > LIGHT_GROUND ? '#111111' : '#ffffff';
}

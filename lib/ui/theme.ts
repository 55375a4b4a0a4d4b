import { withOpacity } from './colour';

export const CHARCOAL = '#111111';
export const CHARCOAL_CARD = '#1c1c1c';
export const CHARCOAL_ELEVATED = '#242424';
export const CHARCOAL_BORDER = 'rgba(255,255,255,0.07)';

/** All other colours, by purpose. For tints, use `withOpacity`. */
export const colours = {
  /** Text and icons on a coloured background. */
  white: '#ffffff',
  /** Titles, values, names. */
  text: '#f1f5f9',
  /** Longer text. */
  soft: '#cbd5e1',
  /** Labels, dates, inactive icons. */
  muted: '#94a3b8',
  /** Borders and decoration. Too dark for text. */
  faint: '#64748b',
  /** Covers the screen behind a sheet. */
  dim: 'rgba(0,0,0,0.72)',

  /** The background of main buttons. */
  action: '#5d7a52',
  /** A green that is light enough for text, such as links and selected items. */
  leaf: '#a7c39c',
  /** Highlights in the app's tour and help. */
  sage: '#9db492',

  good: '#4ade80',
  warning: '#fbbf24',
  error: '#f87171',

  // For telling figures, categories and areas apart.
  mint: '#34d399',
  lime: '#a3e635',
  sky: '#38bdf8',
  blue: '#60a5fa',
  violet: '#a78bfa',
  lilac: '#c4b5fd',
  pink: '#f472b6',
  rose: '#fb7185',
  orange: '#fb923c',
  strava: '#fc4c02',
} as const;

export const ACCENTS = [
  { name: 'gold', color: '#c9a843', label: 'Logo Gold' },
  { name: 'green1', color: '#5d7a52', label: 'Forest Green' },
  { name: 'green2', color: '#567050', label: 'Deep Green' },
] as const;

export type AccentName = (typeof ACCENTS)[number]['name'];

export const findAccent = (name: string | null) => ACCENTS.find((accent) => accent.name === name);

/** The accent for text and icons. The two greens are too dark for that, so a lighter green replaces them. */
export const readableAccent = (accent: string) =>
  ['#5d7a52', '#567050'].includes(accent.toLowerCase()) ? colours.leaf : accent;

/** An accent's colour, with two tints of it for faint backgrounds and borders. */
export function accentColours(name: AccentName) {
  const accent = findAccent(name)!.color;
  return { accent, accentFaint: withOpacity(accent, '0.10'), accentBorder: withOpacity(accent, '0.30') };
}

const REGULAR = 'Outfit_400Regular';

// The app includes no weight below Light.
const FACES = new Map([
  ['100', 'Outfit_300Light'],
  ['200', 'Outfit_300Light'],
  ['300', 'Outfit_300Light'],
  ['400', REGULAR],
  ['normal', REGULAR],
  ['500', 'Outfit_500Medium'],
  ['600', 'Outfit_600SemiBold'],
  ['700', 'Outfit_700Bold'],
  ['bold', 'Outfit_700Bold'],
  ['800', 'Outfit_800ExtraBold'],
  ['900', 'Outfit_900Black'],
]);

/** The font family for a `fontWeight`: each weight of the app's font is registered as a family of its own. */
export const fontFace = (weight: string | number = 'normal') => FACES.get(String(weight)) ?? REGULAR;

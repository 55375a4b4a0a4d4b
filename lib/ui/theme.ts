import { withOpacity } from './colour';

export const CHARCOAL = '#111111';
export const CHARCOAL_CARD = '#1c1c1c';
export const CHARCOAL_ELEVATED = '#242424';
export const CHARCOAL_BORDER = 'rgba(255,255,255,0.07)';

/** Every other colour, by what it says. Tints are drawn with `withOpacity`. */
export const colours = {
  /** On a coloured ground. */
  white: '#ffffff',
  /** Titles, values, names. */
  text: '#f1f5f9',
  /** Longer texts. */
  soft: '#cbd5e1',
  /** Labels, dates, icons at rest. */
  muted: '#94a3b8',
  /** Borders and ornaments: too dim to be read. */
  faint: '#64748b',
  /** Lies over a screen that waits. */
  dim: 'rgba(0,0,0,0.72)',

  /** The ground of what a person does next. */
  action: '#5d7a52',
  /** Green that can be read: links, chosen things. */
  leaf: '#a7c39c',
  /** The marks of guides. */
  sage: '#9db492',

  good: '#4ade80',
  warning: '#fbbf24',
  error: '#f87171',

  // Hues that tell figures, kinds and areas apart.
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

/** For texts and icons in an accent: the two greens are too dark to be read. */
export const readableAccent = (accent: string) =>
  ['#5d7a52', '#567050'].includes(accent.toLowerCase()) ? colours.leaf : accent;

/** An accent's colour with the two tints that screens draw faint fills and borders in. */
export function accentColours(name: AccentName) {
  const accent = findAccent(name)!.color;
  return { accent, accentFaint: withOpacity(accent, '0.10'), accentBorder: withOpacity(accent, '0.30') };
}

const REGULAR = 'Outfit_400Regular';

// Outfit has no face lighter than Light here.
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

/** The registered face of the app's typeface for a style's weight. */
export const fontFace = (weight: string | number = 'normal') => FACES.get(String(weight)) ?? REGULAR;

import { asObject, isObject } from '@/lib/api/read';
import { withOpacity } from '@/lib/ui/colour';
import { type FellClassificationFlag, HILL_LISTS, type HillList, otherNamesFor } from './hillLists';

export type { FellClassificationFlag } from './hillLists';

/**
 * A hill list's name in hill records, in lower-case letters and digits, such as "wainwright". Unknown lists have tokens
 * too.
 */
export type FellClassificationToken = string;

/** The members of a hill record that say which lists the hill is on. */
export type FellClassificationFlags = { [Flag in FellClassificationFlag]?: boolean };

export interface FellBadge {
  label: string;
  color: string;
}

export interface FellBadgeStyle {
  bg: string;
  text: string;
  border: string;
}

const UNKNOWN_COLOUR = '#94a3b8';
const MAX_BADGES = 3;

/** Most important first. A hill on several lists is labelled with the first of them. */
export const FELL_CLASSIFICATION_PRIORITY: readonly FellClassificationFlag[] = [
  'isWainwright',
  'isMunro',
  'isCorbett',
  'isGraham',
  'isMarilyn',
  'isHewitt',
  'isFellranger',
  'isBirkett',
  'isSynge',
  'isNuttall',
  'isDonald',
  'isBridget',
  'isDales30',
  'isSimm',
  'isDewey',
  'isEthel',
  'isArderin',
  'isVandeleurLynam',
  'isSIB',
  'isHighland5',
  'isDonaldDewey',
  'isWainwrightOutlying',
  'isDartmoor300',
  'isHump',
  'isMunroTop',
  'isMurdo',
  'isCorbettTop',
  'isGrahamTop',
  'isDonaldTop',
  'isDodd',
  'isFurth',
  'isBridge',
  'isBuxtonLewis',
  'isClem',
  'isManxMarilyn',
  'isTrail100',
  'isTump',
];

const byFlag = new Map<string, HillList>(HILL_LISTS.map((list) => [list.flag, list]));
const BY_PRIORITY = FELL_CLASSIFICATION_PRIORITY.map((flag) => byFlag.get(flag)!);

/** The lists' tokens, most important first. */
export const KNOWN_CLASSIFICATION_KEYS: readonly string[] = BY_PRIORITY.map((list) => list.token);

export const FELL_BADGE_LABELS: ReadonlyMap<string, string> = new Map(
  HILL_LISTS.map((list) => [list.flag, list.label]),
);
export const FELL_BADGE_COLORS: ReadonlyMap<string, string> = new Map(
  HILL_LISTS.map((list) => [list.flag, list.color]),
);

const rankOf = new Map(KNOWN_CLASSIFICATION_KEYS.map((token, rank) => [token, rank]));
const CLASSIFICATION_TOKEN_ALIASES = new Map(otherNamesFor('T').map(([name, list]) => [name, list.token]));

function textToken(text: string): FellClassificationToken {
  const cleaned = text.toLowerCase().replace(/[^a-z0-9]/g, '');
  return CLASSIFICATION_TOKEN_ALIASES.get(cleaned) ?? cleaned;
}

// Also finds a list by its label, which can differ from its token, as "Van-Lynam" does.
const byToken = new Map(
  HILL_LISTS.flatMap((list) => [
    [list.token, list],
    [textToken(list.label), list],
  ]),
);

/** The service writes a flag in several ways; the text "false" must not count as set. */
export const isTruthyClassificationFlag = (value: unknown): boolean =>
  value === true || value === 1 || value === '1' || value === 'true' || value === 'TRUE';

/**
 * The token of the hill list that a value names, or "". The value is a text, a record, or an array of them, where the
 * first usable entry counts. Unknown names are kept.
 */
export function normalizeClassificationInput(value: unknown): string {
  if (typeof value === 'string') return textToken(value);
  if (Array.isArray(value)) {
    for (const entry of value) {
      const token = normalizeClassificationInput(entry);
      if (token) return token;
    }
    return '';
  }
  if (!isObject(value)) return '';
  const named = value.slug ?? value.label ?? value.name ?? value.primaryClass ?? value.displayClass;
  return (
    normalizeClassificationInput(named) ||
    (BY_PRIORITY.find((list) => isTruthyClassificationFlag(value[list.flag]))?.token ?? '')
  );
}

const CLASS_MEMBERS = [
  'classification',
  'primaryClass',
  'displayClass',
  'class',
  'group',
  'class1',
  'class2',
  'class3',
  'classification1',
  'classification2',
  'classification3',
  'classifications',
];

/** The tokens of all lists that any member of a hill record names, in the order found. */
export function collectFellClassTokens(hill: unknown): FellClassificationToken[] {
  const tokens = new Set<FellClassificationToken>();
  const add = (value: unknown) => {
    if (Array.isArray(value)) return value.forEach(add);
    if (typeof value === 'string') {
      const parts = value.split(/[,;|]/).filter((part) => part.trim());
      if (parts.length > 1) return parts.forEach(add);
    }
    const token = normalizeClassificationInput(value);
    if (token) tokens.add(token);
  };

  if (!isObject(hill)) {
    const token = normalizeClassificationInput(hill);
    return token ? [token] : [];
  }
  for (const member of CLASS_MEMBERS) add(hill[member]);
  for (const [member, value] of Object.entries(hill)) {
    if (/^is/i.test(member) && isTruthyClassificationFlag(value)) add(member.slice(2));
  }
  return [...tokens];
}

/** Removes duplicate tokens and puts the most important first. Unknown ones come last, in their original order. */
export function orderFellClassificationTokens(values: readonly unknown[]): FellClassificationToken[] {
  const rank = (token: FellClassificationToken) => rankOf.get(token) ?? rankOf.size;
  const tokens = new Set(values.map(normalizeClassificationInput).filter(Boolean));
  return [...tokens].sort((a, b) => rank(a) - rank(b));
}

export const primaryFellClassification = (hill: unknown): string =>
  orderFellClassificationTokens(collectFellClassTokens(hill))[0] ?? '';

/**
 * The known lists that a hill is on, most important first. Flags such as "isFell" and "isSummited" look like lists, but
 * are left out.
 */
export const hillListsOf = (hill: unknown): FellClassificationToken[] =>
  orderFellClassificationTokens(collectFellClassTokens(hill)).filter((token) => rankOf.has(token));

export const classificationDisplayLabel = (value: unknown): string =>
  byToken.get(normalizeClassificationInput(value))?.label ?? String(value ?? '');

export const classificationLabelColor = (value: unknown): string =>
  byToken.get(normalizeClassificationInput(value))?.color ?? UNKNOWN_COLOUR;

/** The lists' labels, each once and the most important first. */
export function orderFellClassificationLabels(values: readonly unknown[]): string[] {
  const labels = new Map<string, string>();
  for (const value of values) {
    const token = normalizeClassificationInput(value);
    if (!labels.has(token)) labels.set(token, classificationDisplayLabel(value));
  }
  return orderFellClassificationTokens(values).map((token) => labels.get(token)!);
}

/** The lists whose flags are set in a record, most important first. */
function flaggedLists(hill: unknown): HillList[] {
  const flags = asObject(hill);
  return BY_PRIORITY.filter((list) => flags[list.flag]);
}

export const isClassifiedFell = (hill: unknown): boolean => flaggedLists(hill).length > 0;

export const fellColor = (hill: unknown): string | null => flaggedLists(hill)[0]?.color ?? null;

export const getFellBadges = (hill: unknown): FellBadge[] =>
  flaggedLists(hill)
    .slice(0, MAX_BADGES)
    .map(({ label, color }) => ({ label, color }));

export function fellBadgeStyle(hill: unknown): FellBadgeStyle | null {
  const color = fellColor(hill);
  return color ? { bg: withOpacity(color, 0.18), text: color, border: withOpacity(color, 0.5) } : null;
}

import { expect, test } from 'vitest';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from './classificationColours';
import { normalizeClassificationRouteSlug } from './classificationSlugs';
import {
  classificationDisplayLabel,
  classificationLabelColor,
  collectFellClassTokens,
  FELL_CLASSIFICATION_PRIORITY,
  fellBadgeStyle,
  getFellBadges,
  hillListsOf,
  isClassifiedFell,
  normalizeClassificationInput,
  orderFellClassificationLabels,
  orderFellClassificationTokens,
  primaryFellClassification,
} from './classifications';
import { HILL_LISTS } from './hillLists';

test('every list has its place in the order of importance', () => {
  expect([...FELL_CLASSIFICATION_PRIORITY].sort()).toEqual(HILL_LISTS.map((list) => list.flag).sort());
});

test.each([
  [' MUNROS ', 'munro'],
  [['', 'Munros', 'Corbett'], 'munro'],
  ['Munro-Top', 'munrotop'],
  ['Buxton & Lewis', 'buxtonlewis'],
  ['Dales', 'dales30'],
  ['Birketts', 'birketts'],
  ['constructor', 'constructor'],
  [{ slug: '', isMunro: true }, 'munro'],
  [{ slug: 'Corbetts', isMunro: true }, 'corbett'],
  [{ isMunro: 'false' }, ''],
  [{ label: { name: 'Grahams' } }, 'graham'],
  [42, ''],
  [null, ''],
])('%j names the list %j', (value, token) => {
  expect(normalizeClassificationInput(value)).toBe(token);
});

test('a hill is on every list that any of its members names', () => {
  const hill = {
    isHewitt: true,
    classification: 'Munro; Corbett Top',
    classifications: [{ slug: 'munros' }],
  };
  expect(collectFellClassTokens(hill)).toEqual(['munro', 'corbetttop', 'hewitt']);
  expect(collectFellClassTokens({ is_dales30: '1', isTump: 0 })).toEqual(['dales30']);
  expect(collectFellClassTokens('Wainwrights')).toEqual(['wainwright']);
  expect(primaryFellClassification({ isTump: true, isMunro: 1 })).toBe('munro');
  expect(primaryFellClassification(undefined)).toBe('');
  expect(hillListsOf({ isFell: true, isSummited: true, isTump: 1, isMunro: true })).toEqual([
    'munro',
    'tump',
  ]);
});

test('important lists come first, unknown ones keep their order', () => {
  expect(orderFellClassificationTokens(['tump', 'foo', 'Munros', 'bar', 'munro'])).toEqual([
    'munro',
    'tump',
    'foo',
    'bar',
  ]);
  const lists = ['Local Tops', 'vandeleurlynams', 'dales', 'Dales 30', ''];
  expect(orderFellClassificationLabels(lists)).toEqual(['Dales 30', 'Van-Lynam', 'Local Tops']);
});

test.each([
  ['vandeleurlynams', 'Van-Lynam', '#558a67'],
  ['Van-Lynam', 'Van-Lynam', '#558a67'],
  ['Outlying', 'Outlying', '#bb5c37'],
  ['Birketts', 'Birketts', '#94a3b8'],
  ['isMunro', 'isMunro', '#94a3b8'],
  [undefined, '', '#94a3b8'],
])('%j is shown as %j in %s', (value, label, colour) => {
  expect([classificationDisplayLabel(value), classificationLabelColor(value)]).toEqual([label, colour]);
});

test('a hill has at most three badges and the colours of its most important list', () => {
  const hill = { isTump: true, isHump: true, isMunro: true, isMarilyn: true, isSimm: true };
  expect(getFellBadges(hill).map((badge) => badge.label)).toEqual(['Munro', 'Marilyn', 'Simm']);
  expect(fellBadgeStyle(hill)).toEqual({
    bg: 'rgba(205,93,89,0.18)',
    text: '#cd5d59',
    border: 'rgba(205,93,89,0.5)',
  });
  expect(fellBadgeStyle({ name: 'Nameless' })).toBeNull();
  expect(isClassifiedFell({ isMunro: false })).toBe(false);
});

test.each([
  ['MUNRO_TOPS', 'munro-top'],
  ['munro-top', 'munro-top'],
  ['Highland 5', 'highland-5'],
  ['Dales 30', 'dales30'],
  ['dales_30', 'dales-30'],
  ['dales30s', 'dales30'],
  ['Welsh 3000', 'welsh3000'],
  ['welsh-3000', 'welsh-3000'],
  ['--Corbetts--', 'corbett'],
  ['wainwright-outlying', 'outlying'],
  ['constructor', 'constructor'],
  [['Grahams', 'munro'], 'graham'],
  [[5, 'munro'], ''],
  ['&!', ''],
  [undefined, ''],
])('the route parameter %j opens the page %j', (parameter, slug) => {
  expect(normalizeClassificationRouteSlug(parameter)).toBe(slug);
});

test('accent colours are found by any written form, and only for the names they know', () => {
  const colour = (text: string) => CLASSIFICATION_COLOURS.get(normalizeIconKey(text));
  expect(CLASSIFICATION_COLOURS.size).toBe(70);
  expect(['Munro Tops', 'all-fells', 'Welsh 3000s', 'constructor'].map(colour)).toEqual([
    '#b86b58',
    '#cc7c2e',
    undefined,
    undefined,
  ]);
});

import { expect, test } from 'vitest';
import { accentColours, findAccent, fontFace } from './theme';

test.each([
  [700, 'Outfit_700Bold'],
  ['bold', 'Outfit_700Bold'],
  ['100', 'Outfit_300Light'],
  [undefined, 'Outfit_400Regular'],
  ['constructor', 'Outfit_400Regular'],
])('a text of the weight %s is set in %s', (weight, face) => {
  expect(fontFace(weight)).toBe(face);
});

test('an accent brings its tints, and unknown names are no accent', () => {
  expect(accentColours('green2')).toEqual({
    accent: '#567050',
    accentFaint: 'rgba(86,112,80,0.10)',
    accentBorder: 'rgba(86,112,80,0.30)',
  });
  expect(findAccent('purple')).toBeUndefined();
});

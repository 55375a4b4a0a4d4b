import { expect, it } from 'vitest';
import { MAX_MAP_STYLE_JSON_CHARS, normaliseMapConfig, normalisePrivacyZones } from './mapConfig';

it('reads a configuration and drops what breaks a rule', () => {
  const styles = [
    {
      id: ' 5 ',
      name: 'Light',
      styleJson: { version: 8 },
      managedLayers: [{ slug: 'parking', enabled: 'false' }],
    },
    { id: 5, name: 'A number is no id' },
    { id: 'long', name: 'Long', styleJson: 'x'.repeat(MAX_MAP_STYLE_JSON_CHARS + 1) },
  ];
  expect(normaliseMapConfig({ mapboxToken: ' pk ', mapPreference: ' ', styles })).toEqual({
    mapboxToken: 'pk',
    vectorStyleUrl: null,
    rasterUrl: null,
    osApiKey: null,
    styles: [
      {
        id: '5',
        name: 'Light',
        thumbnail: null,
        styleJson: '{"version":8}',
        managedLayers: [{ slug: 'parking' }],
      },
      { id: 'long', name: 'Long', thumbnail: null, managedLayers: [] },
    ],
  });
});

it('counts styles without a name towards the limit', () => {
  const styles = Array.from({ length: 150 }, (_, i) => ({
    id: `s${i}`,
    ...(i >= 20 && { name: `Style ${i}` }),
  }));
  expect(normaliseMapConfig({ styles }).styles).toHaveLength(80);
});

it.each([
  [
    { id: '17', lat: 54, lng: -3, radiusMetres: null, radius: 300 },
    { id: 17, label: 'Privacy zone', radiusMetres: 300 },
  ],
  [
    { id: 1.5, label: 'Home', lat: 54, lng: -3, radius: 250000 },
    { id: 0, label: 'Home', radiusMetres: 100000 },
  ],
  [{ lat: 54, lng: -3, radius: 0 }, undefined],
])('reads the privacy zone %o', (zone, expected) => {
  const [read] = normalisePrivacyZones([zone]);
  expect(read).toEqual(expected && { ...expected, lat: 54, lng: -3 });
});

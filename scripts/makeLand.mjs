// Extracts the land areas of the maps from Natural Earth (public domain). The output is committed. Run this
// again after a new release of the data set: node scripts/makeLand.mjs
import { readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { feature, merge, mesh } from 'topojson-client';

const root = dirname(dirname(fileURLToPath(import.meta.url)));
const atlas = (name) =>
  JSON.parse(readFileSync(createRequire(import.meta.url).resolve(`world-atlas/${name}`)));

// The data set identifies countries by these numbers. Those after Ireland are only seen across the sea.
const COUNTRIES = new Map([
  ['832', 'JEY'],
  ['831', 'GGY'],
  ['833', 'IMN'],
  ['826', 'GBR'],
  ['372', 'IRL'],
  ['250', 'FRA'],
  ['056', 'BEL'],
  ['528', 'NLD'],
]);
// The area that can come into view. The map's camera stays between 12.5 W and 2 E, 49.5 N and 61.5 N.
const [WEST, SOUTH, EAST, NORTH] = [-14, 47, 8, 63];

const isNear = ([ring]) => ring.some(([lng, lat]) => lng > WEST && lng < EAST && lat > SOUTH && lat < NORTH);
const rounded = (value, digits) =>
  typeof value === 'number' ? Number(value.toFixed(digits)) : value.map((item) => rounded(item, digits));

function write(path, collection) {
  const text = JSON.stringify(collection).replaceAll('{"type":"Feature",', '\n{"type":"Feature",');
  writeFileSync(join(root, path), `${text}\n`);
  console.log(`${path}: ${Math.round(text.length / 1000)} kB`);
}

const fine = atlas('countries-10m.json');
const shores = fine.objects.countries.geometries.filter(({ id }) => COUNTRIES.has(id));
const outline = merge(fine, shores);
const islands = (id) => id === '826' || id === '372';
const border = mesh(fine, fine.objects.countries, (a, b) => a !== b && islands(a.id) && islands(b.id));
write('service/data/land.geo.json', {
  type: 'FeatureCollection',
  features: [
    {
      type: 'Feature',
      properties: { kind: 'land' },
      geometry: { type: 'MultiPolygon', coordinates: rounded(outline.coordinates.filter(isNear), 4) },
    },
    {
      type: 'Feature',
      properties: { kind: 'border' },
      geometry: { type: 'MultiLineString', coordinates: rounded(border.coordinates, 4) },
    },
  ],
});

const coarse = atlas('countries-50m.json');
write('assets/map/land-fallback.geo.json', {
  type: 'FeatureCollection',
  name: 'Scarrowden navigation fallback land',
  source: 'Natural Earth 1:50m Admin 0 Countries',
  license: 'Public domain',
  features: [...COUNTRIES].map(([id, code]) => {
    const country = coarse.objects.countries.geometries.find((geometry) => geometry.id === id);
    const { geometry, properties } = feature(coarse, country);
    const polygons =
      geometry.type === 'Polygon' ? [geometry.coordinates] : geometry.coordinates.filter(isNear);
    return {
      type: 'Feature',
      properties: { iso_a3: code, name: properties.name },
      geometry:
        polygons.length === 1
          ? { type: 'Polygon', coordinates: rounded(polygons[0], 6) }
          : { type: 'MultiPolygon', coordinates: rounded(polygons, 6) },
    };
  }),
});

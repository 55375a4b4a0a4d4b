import type { Hill } from '../country/hills';
import { plainText } from '../country/plainText';
import { findList } from './lists';

const MAX = 50;

/** Hills whose names contain the text: first those that start with it, and always the highest first. */
export function searchHills(hills: Hill[], text = '', limit = '') {
  const wanted = plainText(text).trim();
  if (!wanted) return [];
  const most = Math.min(Number(limit) || MAX, MAX);
  return hills
    .map((hill) => ({ hill, at: plainText(hill.name).indexOf(wanted) }))
    .filter(({ at }) => at >= 0)
    .sort((a, b) => Number(a.at > 0) - Number(b.at > 0) || b.hill.metres - a.hill.metres)
    .slice(0, most)
    .map(({ hill }) => ({
      id: hill.id,
      name: hill.name,
      slug: hill.slug,
      metres: hill.metres,
      area: hill.area,
      region: hill.regionName,
      lat: hill.position[1],
      lng: hill.position[0],
      classification: hill.lists[0]?.label ?? null,
      classifications: hill.lists.map(({ token, label }) => ({
        key: token,
        label,
        color: findList(token)?.colour,
      })),
    }));
}

import { type Hill, knownHills } from '../country/hills';
import type { Article } from './articles';

const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/** A collection with an article about each known hill that has a text. */
export function hillCollection(hills: Hill[]) {
  const known = new Set(knownHills().map(({ slug }) => slug));
  const articles = hills
    .filter(({ slug, text }) => known.has(slug) && text.length > 0)
    .map(
      ({ slug, name, metres, prominence, regionName, rock, text, facts }): Article => ({
        slug,
        title: name,
        excerpt: `${metres} m, in ${regionName}.`,
        topics: [],
        picture: `${slug}.morning`,
        updatedAt: '2026-04-01T09:00:00Z',
        nodes: [
          {
            type: 'textCard',
            attrs: {
              htmlContent: `${text.map((paragraph) => `<p>${escaped(paragraph)}</p>`).join('')}
                <h2>In figures</h2><table><tbody>
                <tr><td>Height</td><td>${metres} m</td></tr>
                <tr><td>Rises above its saddle by</td><td>${prominence} m</td></tr>
                <tr><td>Rock</td><td>${escaped(rock)}</td></tr></tbody></table>
                ${facts.length > 0 ? `<h2>Worth knowing</h2><ul>${facts.map((fact) => `<li>${escaped(fact)}</li>`).join('')}</ul>` : ''}`,
            },
          },
          { type: 'buttonCard', attrs: { text: `Open ${name}`, url: `/fells/${slug}` } },
        ],
      }),
    );
  return {
    id: 3,
    slug: 'fell-by-fell',
    title: 'Fell by Fell',
    description: 'What to know about the hills before you climb them.',
    picture: 'great-gable.dawn.clear',
    articles,
  };
}

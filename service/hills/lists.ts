import { fieldsOf, lazy, readLines } from '../country/data';
import type { Catalogue, Hill } from '../country/hills';

export interface HillList {
  id: number;
  slug: string;
  /** The list's name in hill records, such as "dales30". */
  token: string;
  title: string;
  rank: number;
  /** Whether the list covers a whole country. */
  isNational: boolean;
  colour: string;
  description: string;
  /** The introduction on the list's page, as HTML. */
  article: string;
}

const tokenOf = (slug: string) => slug.toLowerCase().replaceAll('-', '');

const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

function paragraph(line: string) {
  const [first = '', text = ''] = fieldsOf(line);
  if (!first.startsWith('>')) return `<p>${escaped(first)}</p>`;
  return `<p><a href="${first.slice(1).trim()}">${escaped(text)}</a></p>`;
}

const allLists = lazy(() => {
  const lists: HillList[] = [];
  for (const line of readLines('lists.txt')) {
    if (line.startsWith(' ')) {
      lists.at(-1)!.article += paragraph(line);
      continue;
    }
    const [slug = '', title = '', rank = '', colour = '', description = ''] = fieldsOf(line);
    lists.push({
      id: lists.length + 1,
      slug,
      token: tokenOf(slug),
      title,
      rank: Number.parseInt(rank, 10),
      isNational: rank.endsWith('N'),
      colour,
      description,
      article: '',
    });
  }
  return lists;
});

/** Accepts both "dales-30" and "dales30". */
export const findList = (slug: string) => allLists().find(({ token }) => token === tokenOf(slug));

export const isOn = ({ lists }: Hill, { token }: HillList) => lists.some((list) => list.token === token);

export interface FilledList extends HillList {
  hills: Hill[];
}

/** The lists that these hills are on, with their hills. */
export const listsWithHills = (hills: Catalogue['hills']): FilledList[] =>
  allLists()
    .map((list) => ({ ...list, hills: hills.filter((hill) => isOn(hill, list)) }))
    .filter((list) => list.hills.length > 0);

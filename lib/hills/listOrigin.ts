import { withQuery } from '@/lib/navigation/params';
import { type HillListFell, hillSlug } from './hillRow';

type Param = (name: string) => string;

/** What the address of a hill list says of the way there, and what the addresses of its hills call the same. */
const WAY = Object.entries({
  from: 'classificationFrom',
  backLabel: 'classificationBackLabel',
  hillsFrom: 'classificationHillsFrom',
  categorySlug: 'classificationCategorySlug',
  pageSlug: 'classificationPageSlug',
});

/** A hill's page as a list opens it: also in a browser that loads it anew, the whole way leads back from there. */
export const hillOfList = (hill: HillListFell, listSlug: string, param: Param): string =>
  withQuery(`/fell/${encodeURIComponent(hillSlug(hill))}`, {
    from: 'classification',
    classificationSlug: listSlug,
    ...Object.fromEntries(WAY.map(([name, handedOn]) => [handedOn, param(name)])),
  });

/** The list that the hill's page was opened from, or all lists. */
export function listOfHill(param: Param): string {
  const slug = param('classificationSlug');
  const way = Object.fromEntries(WAY.map(([name, handedOn]) => [name, param(handedOn)]));
  return slug ? withQuery(`/classification/${encodeURIComponent(slug)}`, way) : '/fells';
}

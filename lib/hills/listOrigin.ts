import { withQuery } from '@/lib/navigation/params';
import { type HillListFell, hillSlug } from './hillRow';

type Param = (name: string) => string;

/**
 * URL parameters that say how the user got to a hill list. The pages of its hills carry them on under the second name.
 */
const ORIGIN_PARAMS = Object.entries({
  from: 'classificationFrom',
  backLabel: 'classificationBackLabel',
  hillsFrom: 'classificationHillsFrom',
  categorySlug: 'classificationCategorySlug',
  pageSlug: 'classificationPageSlug',
});

/**
 * The URL of a hill's page when it's opened from a list. It includes the whole way back, which then survives a reload
 * in the browser.
 */
export const hillPathFromList = (hill: HillListFell, listSlug: string, param: Param): string =>
  withQuery(`/fell/${encodeURIComponent(hillSlug(hill))}`, {
    from: 'classification',
    classificationSlug: listSlug,
    ...Object.fromEntries(ORIGIN_PARAMS.map(([name, handedOn]) => [handedOn, param(name)])),
  });

/** The URL of the list that the hill's page was opened from, or of all lists. */
export function listPathFromHill(param: Param): string {
  const slug = param('classificationSlug');
  const way = Object.fromEntries(ORIGIN_PARAMS.map(([name, handedOn]) => [name, param(handedOn)]));
  return slug ? withQuery(`/classification/${encodeURIComponent(slug)}`, way) : '/fells';
}

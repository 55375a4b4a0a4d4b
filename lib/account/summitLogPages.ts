import { summitChanges } from '@/lib/changes/summitLogged';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createPages } from '@/lib/ui/pages';
import { normaliseSummitLogPage, type SummitLogFell, type SummitLogPage } from './summitLog';

const PAGE_SIZE = 30;
const MAX_HILLS = 50_000;

/** The summit log of another walker or, for null, of the signed-in user. */
export function createSummitLog(walkerId: string | null) {
  const path = walkerId === null ? '/account/hills' : `/users/${encodeURIComponent(walkerId)}/hills`;
  return createPages<SummitLogFell, SummitLogPage>({
    pageSize: PAGE_SIZE,
    max: MAX_HILLS,
    reloadsAllPages: true,
    outdatedBy: walkerId === null ? summitChanges : [],
    async load(page, signal) {
      const reply = await fetchJsonAsUser(`${path}?page=${page}&limit=${PAGE_SIZE}`, {
        signal,
        // The user's own log shows its own message when the session has ended.
        redirectOnUnauthorized: walkerId !== null,
      });
      const log = normaliseSummitLogPage(reply, page);
      if (!log) throw new Error('Invalid summit log response');
      return { items: log.fells, nextPage: log.pagination.nextPage, about: log };
    },
  });
}

import { readDateText, readNonNegative } from '@/lib/api/read';
import {
  count,
  isTrue,
  type Read,
  rawText,
  recordOrEmpty,
  recordReader,
  text,
  trimmedText,
} from '@/lib/api/record';
import { followerAccepted, followsChanged } from '@/lib/changes/followsChanged';
import { profileChanged } from '@/lib/changes/profileChanged';
import { summitChanges } from '@/lib/changes/summitLogged';
import { blocksChanged } from '@/lib/community/memberBlocked';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createAccountFiles } from '@/lib/storage/accountFiles';

/** The signed-in user's own profile and running totals. */
export const normaliseAccountSummary = recordReader({
  profile: recordOrEmpty({
    name: trimmedText(500, 'Explorer'),
    location: text(500, ''),
    bio: text(10_000, ''),
    image: rawText(4096),
    memberSince: readDateText,
    email: rawText(500),
    isAdmin: isTrue,
  }),
  counters: recordOrEmpty({
    totalDistKm: readNonNegative,
    totalElevationM: readNonNegative,
    routesCount: count,
    uniqueHillsCount: count,
    followerCount: count,
    followingCount: count,
  }),
});

export type AccountSummary = Read<typeof normaliseAccountSummary>;

/** After any of these signals, the summary has to be loaded again. */
export const SUMMARY_OUTDATED_BY = [
  ...summitChanges,
  profileChanged,
  followsChanged,
  followerAccepted,
  blocksChanged,
];

const kept = createAccountFiles({ folder: 'summary', version: 1, maxBytes: 100_000 });
const LAST = 'last.json';

/** The last summary, kept for a start without signal. My Trails shows its list only below a summary. */
export const readCachedSummary = async () => normaliseAccountSummary((await kept.read(LAST))?.summary);

export async function loadAccountSummary(signal: AbortSignal): Promise<AccountSummary> {
  const summary = normaliseAccountSummary(await fetchJsonAsUser('/account/summary', { signal }));
  if (!summary) throw new Error('Invalid account summary response');
  void kept.write(LAST, { summary });
  return summary;
}

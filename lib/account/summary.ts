import { readAmount, readDateText } from '@/lib/api/read';
import { count, flag, part, type Read, recordReader, text, trimmed, written } from '@/lib/api/record';
import { followerAccepted, followsChanged } from '@/lib/changes/followsChanged';
import { profileChanged } from '@/lib/changes/profileChanged';
import { summitChanges } from '@/lib/changes/summitLogged';
import { blocksChanged } from '@/lib/community/memberBlocked';
import { askAsUser } from '@/lib/session/asUser';

/** The signed-in user's own profile and running totals. */
export const normaliseAccountSummary = recordReader({
  profile: part({
    name: trimmed(500, 'Explorer'),
    location: text(500, ''),
    bio: text(10_000, ''),
    image: written(4096),
    memberSince: readDateText,
    email: written(500),
    isAdmin: flag,
  }),
  counters: part({
    totalDistKm: readAmount,
    totalElevationM: readAmount,
    routesCount: count,
    uniqueHillsCount: count,
    followerCount: count,
    followingCount: count,
  }),
});

export type AccountSummary = Read<typeof normaliseAccountSummary>;

/** After any of these a summary from before no longer holds. */
export const SUMMARY_OUTDATED_BY = [
  ...summitChanges,
  profileChanged,
  followsChanged,
  followerAccepted,
  blocksChanged,
];

export async function loadAccountSummary(signal: AbortSignal): Promise<AccountSummary> {
  const summary = normaliseAccountSummary(await askAsUser('/account/summary', { signal }));
  if (!summary) throw new Error('Invalid account summary response');
  return summary;
}

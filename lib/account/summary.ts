import {
  asObject,
  asText,
  cutText,
  isObject,
  readAmount,
  readCount,
  readDateText,
  readText,
} from '@/lib/api/read';
import { followerAccepted, followsChanged } from '@/lib/changes/followsChanged';
import { profileChanged } from '@/lib/changes/profileChanged';
import { summitChanges } from '@/lib/changes/summitLogged';
import { blocksChanged } from '@/lib/community/memberBlocked';
import { askAsUser } from '@/lib/session/asUser';

/** The signed-in user's own profile and running totals. */
export interface AccountSummary {
  profile: {
    name: string;
    location: string;
    bio: string;
    image: string | null;
    memberSince: string | null;
    email: string | null;
    isAdmin: boolean;
  };
  counters: {
    totalDistKm: number;
    totalElevationM: number;
    routesCount: number;
    uniqueHillsCount: number;
    followerCount: number;
    followingCount: number;
  };
}

export function normaliseAccountSummary(body: unknown): AccountSummary | null {
  if (!isObject(body)) return null;
  const [profile, counters] = [asObject(body.profile), asObject(body.counters)];
  return {
    profile: {
      name: readText(profile.name, 500) ?? 'Explorer',
      location: cutText(profile.location, 500) ?? '',
      bio: cutText(profile.bio, 10_000) ?? '',
      image: asText(profile.image, 4096),
      memberSince: readDateText(profile.memberSince),
      email: asText(profile.email, 500),
      isAdmin: profile.isAdmin === true,
    },
    counters: {
      totalDistKm: readAmount(counters.totalDistKm),
      totalElevationM: readAmount(counters.totalElevationM),
      routesCount: readCount(counters.routesCount),
      uniqueHillsCount: readCount(counters.uniqueHillsCount),
      followerCount: readCount(counters.followerCount),
      followingCount: readCount(counters.followingCount),
    },
  };
}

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

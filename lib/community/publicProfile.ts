import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { asObject, readAmount } from '@/lib/api/read';
import { count, flag, part, type Read, recordReader, text, trimmed, unlessFalse } from '@/lib/api/record';
import { activityEdits } from '@/lib/changes/activityEdits';
import { askAsUser } from '@/lib/session/asUser';
import { roundHalfUp } from '@/lib/ui/format';
import { readFollowStatus } from './follows';

/** Another walker's profile, as far as they share it. */
export const normalisePublicProfile = recordReader({
  name: trimmed(500, 'Scarrowden member'),
  bio: text(10_000, ''),
  location: text(500, ''),
  image: text(4096),
  followStatus: readFollowStatus,
  followerCount: count,
  followingCount: count,
  isPrivate: flag,
  /** The user may see the contents even though the profile is private. */
  canViewContent: flag,
  /** Which pages of their profile the walker shows to others. */
  visibility: part({
    summitLog: unlessFalse,
    challenges: unlessFalse,
    activityStats: unlessFalse,
    gpxLibrary: unlessFalse,
    memories: unlessFalse,
  }),
  stats: part({ distanceKm: readAmount, elevationKm: readAmount, hillCount: count }),
  routeCount: count,
});

export type PublicProfile = Read<typeof normalisePublicProfile>;

/** Rounds only the displayed text. Badges use the exact distance, as on the walker's own page. */
export const roundKm = (km: number): string => String(roundHalfUp(km * 10) / 10);

/** The profile is private, and this user may not see its contents. */
export const isProfileHidden = ({ isPrivate, canViewContent }: PublicProfile) => isPrivate && !canViewContent;

/** Whether to hide the totals and everything that is calculated from them. */
export const hidesTotals = (profile: PublicProfile) =>
  !profile.visibility.activityStats || isProfileHidden(profile);

export const profilePath = (walkerId: string, rest = '') => `/users/${encodeURIComponent(walkerId)}${rest}`;

export async function loadProfile(walkerId: string, signal: AbortSignal): Promise<PublicProfile> {
  const profile = normalisePublicProfile(await askAsUser(profilePath(walkerId), { signal }));
  if (!profile) throw new Error('Profile response was invalid.');
  return profile;
}

export async function loadProfileActivities(
  walkerId: string,
  signal: AbortSignal,
): Promise<ActivityCardItem[]> {
  const receive = activityEdits.expect();
  const { routes, activities } = asObject(await askAsUser(profilePath(walkerId, '/activities'), { signal }));
  const items = normaliseActivityCardItems(routes ?? activities);
  receive(items);
  return items;
}

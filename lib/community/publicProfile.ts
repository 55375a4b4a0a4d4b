import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { asObject, readNonNegative } from '@/lib/api/read';
import {
  count,
  isNotFalse,
  isTrue,
  type Read,
  recordOrEmpty,
  recordReader,
  text,
  trimmedText,
} from '@/lib/api/record';
import { activityEdits } from '@/lib/changes/activityEdits';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { readFollowStatus } from './follows';

/** Another walker's profile, as far as they share it. */
export const normalisePublicProfile = recordReader({
  name: trimmedText(500, 'Scarrowden member'),
  bio: text(10_000, ''),
  location: text(500, ''),
  image: text(4096),
  followStatus: readFollowStatus,
  followerCount: count,
  followingCount: count,
  isPrivate: isTrue,
  /** The user may see the contents even though the profile is private. */
  canViewContent: isTrue,
  /** Which pages of their profile the walker shows to others. */
  visibility: recordOrEmpty({
    summitLog: isNotFalse,
    challenges: isNotFalse,
    activityStats: isNotFalse,
    gpxLibrary: isNotFalse,
    memories: isNotFalse,
  }),
  stats: recordOrEmpty({ distanceKm: readNonNegative, elevationKm: readNonNegative, hillCount: count }),
  routeCount: count,
});

export type PublicProfile = Read<typeof normalisePublicProfile>;

/** The number as the service sends it, but 41.3 instead of 41.300000000000004, which sums can result in. */
export const formatKm = (km: number): string => String(Number(km.toPrecision(12)));

/** The profile is private, and this user may not see its contents. */
export const isProfileHidden = ({ isPrivate, canViewContent }: PublicProfile) => isPrivate && !canViewContent;

/** Whether to hide the totals and everything that is calculated from them. */
export const hidesTotals = (profile: PublicProfile) =>
  !profile.visibility.activityStats || isProfileHidden(profile);

export const profilePath = (walkerId: string, rest = '') => `/users/${encodeURIComponent(walkerId)}${rest}`;

export async function loadProfile(walkerId: string, signal: AbortSignal): Promise<PublicProfile> {
  const profile = normalisePublicProfile(await fetchJsonAsUser(profilePath(walkerId), { signal }));
  if (!profile) throw new Error('Profile response was invalid.');
  return profile;
}

export async function loadProfileActivities(
  walkerId: string,
  signal: AbortSignal,
): Promise<ActivityCardItem[]> {
  const receive = activityEdits.startLoad();
  const { routes, activities } = asObject(
    await fetchJsonAsUser(profilePath(walkerId, '/activities'), { signal }),
  );
  const items = normaliseActivityCardItems(routes ?? activities);
  receive(items);
  return items;
}

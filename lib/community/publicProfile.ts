import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { asObject, readAmount } from '@/lib/api/read';
import { count, flag, part, type Read, recordReader, text, trimmed, unlessFalse } from '@/lib/api/record';
import { activityEdits } from '@/lib/changes/activityEdits';
import { askAsUser } from '@/lib/session/asUser';
import { roundHalfUp } from '@/lib/ui/format';
import { readFollowStatus } from './follows';

/** Another walker as they let themselves be seen. */
export const normalisePublicProfile = recordReader({
  name: trimmed(500, 'Scarrowden member'),
  bio: text(10_000, ''),
  location: text(500, ''),
  image: text(4096),
  followStatus: readFollowStatus,
  followerCount: count,
  followingCount: count,
  isPrivate: flag,
  /** Of a private profile: the user may see what it holds all the same. */
  canViewContent: flag,
  /** The pages behind the profile that the walker shows. */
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

/** Only what is shown is rounded: badges go by the very metre, as on the walker's own page. */
export const shownKm = (km: number): string => String(roundHalfUp(km * 10) / 10);

/** The walker keeps everything but their name from this user. */
export const isClosed = ({ isPrivate, canViewContent }: PublicProfile) => isPrivate && !canViewContent;

/** Neither totals nor what is worked out from them. */
export const hidesFigures = (profile: PublicProfile) =>
  !profile.visibility.activityStats || isClosed(profile);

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

import { type ActivityCardItem, normaliseActivityCardItems } from '@/lib/activities/cardItem';
import { asObject, asText, isObject, readAmount, readCount, readText } from '@/lib/api/read';
import { activityEdits } from '@/lib/changes/activityEdits';
import { askAsUser } from '@/lib/session/asUser';
import { type FollowStatus, readFollowStatus } from './follows';

const PAGES = ['summitLog', 'challenges', 'activityStats', 'gpxLibrary', 'memories'] as const;

/** Another walker as they let themselves be seen. */
export interface PublicProfile {
  name: string;
  bio: string;
  location: string;
  image: string | null;
  followStatus: FollowStatus;
  followerCount: number;
  followingCount: number;
  isPrivate: boolean;
  /** Of a private profile: the user may see what it holds all the same. */
  canViewContent: boolean;
  /** The pages behind the profile that the walker shows. */
  visibility: Record<(typeof PAGES)[number], boolean>;
  stats: { distanceKm: number; elevationKm: number; hillCount: number };
  routeCount: number;
}

const cut = (value: unknown, length: number) => asText(value, length) ?? '';

export function normalisePublicProfile(reply: unknown): PublicProfile | null {
  if (!isObject(reply)) return null;
  const [visibility, stats] = [asObject(reply.visibility), asObject(reply.stats)];
  const shown = PAGES.map((page) => [page, visibility[page] !== false]);
  return {
    name: readText(reply.name, 500) ?? 'Scarrowden member',
    bio: cut(reply.bio, 10_000),
    location: cut(reply.location, 500),
    image: cut(reply.image, 4096) || null,
    followStatus: readFollowStatus(reply.followStatus),
    followerCount: readCount(reply.followerCount),
    followingCount: readCount(reply.followingCount),
    isPrivate: reply.isPrivate === true,
    canViewContent: reply.canViewContent === true,
    visibility: Object.fromEntries(shown),
    stats: {
      distanceKm: readAmount(stats.distanceKm),
      elevationKm: readAmount(stats.elevationKm),
      hillCount: readCount(stats.hillCount),
    },
    routeCount: readCount(reply.routeCount),
  };
}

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

import { asObject, asText, readCount, readRecords, readText } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';

const MOST_WALKERS = 1000;
const LARGEST_COUNT = 10_000_000;

/** A walker whom one may want to follow. */
export interface WalkerCard {
  id: string;
  name: string;
  image: string | null;
  location: string | null;
  bio: string | null;
  followerCount: number;
  routeCount: number;
  /** Known to somebody whom the user follows. */
  isSecondDegree: boolean;
  followStatus: string | null;
}

export const normaliseWalkers = (list: unknown): WalkerCard[] =>
  readRecords(list, MOST_WALKERS, (entry) => {
    const id = readText(entry.id, 300);
    if (!id) return null;
    return {
      id,
      name: readText(entry.name, 500) ?? 'Walker',
      image: asText(entry.image, 4096),
      location: asText(entry.location, 500),
      bio: asText(entry.bio, 4000),
      followerCount: readCount(entry.followerCount, LARGEST_COUNT),
      routeCount: readCount(entry.routeCount, LARGEST_COUNT),
      isSecondDegree: entry.isSecondDegree === true,
      followStatus: asText(entry.followStatus, 100),
    };
  });

const ask = async (query: string, signal: AbortSignal) =>
  normaliseWalkers(asObject(await askAsUser(`/users?${query}`, { signal })).users);

export const suggestWalkers = (signal: AbortSignal) => ask('suggested=true', signal);

export const findWalkers = (text: string, signal: AbortSignal) =>
  ask(`q=${encodeURIComponent(text)}`, signal);

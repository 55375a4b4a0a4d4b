import { asObject, readCount } from '@/lib/api/read';
import { flag, listOf, type Read, recordReader, trimmed, written } from '@/lib/api/record';
import { askAsUser } from '@/lib/session/asUser';

const MAX_WALKERS = 1000;
const LARGEST_COUNT = 10_000_000;

const count = (value: unknown) => readCount(value, LARGEST_COUNT);

/** A walker in the search results or suggestions. */
const readWalker = recordReader(
  {
    id: trimmed(300),
    name: trimmed(500, 'Walker'),
    image: written(4096),
    location: written(500),
    bio: written(4000),
    followerCount: count,
    routeCount: count,
    /** Followed by somebody whom the user follows. */
    isSecondDegree: flag,
    followStatus: written(100),
  },
  'id',
);

export type WalkerCard = Read<typeof readWalker>;

export const normaliseWalkers = listOf(MAX_WALKERS, readWalker);

const ask = async (query: string, signal: AbortSignal) =>
  normaliseWalkers(asObject(await askAsUser(`/users?${query}`, { signal })).users);

export const suggestWalkers = (signal: AbortSignal) => ask('suggested=true', signal);

export const findWalkers = (text: string, signal: AbortSignal) =>
  ask(`q=${encodeURIComponent(text)}`, signal);

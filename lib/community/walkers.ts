import { asObject, readCount } from '@/lib/api/read';
import { isTrue, listOf, type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';
import { fetchJsonAsUser } from '@/lib/session/asUser';

const MAX_WALKERS = 1000;
const LARGEST_COUNT = 10_000_000;

const count = (value: unknown) => readCount(value, LARGEST_COUNT);

/** A walker in the search results or suggestions. */
const readWalker = recordReader(
  {
    id: trimmedText(300),
    name: trimmedText(500, 'Walker'),
    image: rawText(4096),
    location: rawText(500),
    bio: rawText(4000),
    followerCount: count,
    routeCount: count,
    /** Followed by somebody whom the user follows. */
    isSecondDegree: isTrue,
    followStatus: rawText(100),
  },
  'id',
);

export type WalkerCard = Read<typeof readWalker>;

export const normaliseWalkers = listOf(MAX_WALKERS, readWalker);

const ask = async (query: string, signal: AbortSignal) =>
  normaliseWalkers(asObject(await fetchJsonAsUser(`/users?${query}`, { signal })).users);

export const suggestWalkers = (signal: AbortSignal) => ask('suggested=true', signal);

export const findWalkers = (text: string, signal: AbortSignal) =>
  ask(`q=${encodeURIComponent(text)}`, signal);

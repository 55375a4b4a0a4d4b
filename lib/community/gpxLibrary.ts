import { readNonNegative, readPositiveId } from '@/lib/api/read';
import { isTrue, listOf, type Read, recordReader, trimmedText } from '@/lib/api/record';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { profilePath } from './publicProfile';

const MAX_ROUTES = 10_000;

const readRoute = recordReader(
  {
    id: readPositiveId,
    name: trimmedText(500),
    /** True for an activity, false for a planned route. */
    completed: isTrue,
    /** Metres. */
    distance: readNonNegative,
    ascent: readNonNegative,
  },
  'id',
  'name',
);

export type LibraryRoute = Read<typeof readRoute>;

/** The activities and planned routes of another walker. */
export const normaliseCommunityGpxLibrary = recordReader({
  name: trimmedText(500, 'User'),
  /** The walker has made the library private. */
  locked: isTrue,
  routes: listOf(MAX_ROUTES, readRoute),
});

export type CommunityGpxLibrary = Read<typeof normaliseCommunityGpxLibrary>;

export async function loadGpxLibrary(walkerId: string, signal: AbortSignal): Promise<CommunityGpxLibrary> {
  const library = normaliseCommunityGpxLibrary(
    await fetchJsonAsUser(profilePath(walkerId, '/gpx'), { signal }),
  );
  if (!library) throw new Error('Invalid GPX library response');
  return library;
}

import { readAmount, readPositiveId } from '@/lib/api/read';
import { flag, listOf, type Read, recordReader, trimmed } from '@/lib/api/record';
import { askAsUser } from '@/lib/session/asUser';
import { profilePath } from './publicProfile';

const MAX_ROUTES = 10_000;

const readRoute = recordReader(
  {
    id: readPositiveId,
    name: trimmed(500),
    /** True for an activity, false for a planned route. */
    completed: flag,
    /** Metres. */
    distance: readAmount,
    ascent: readAmount,
  },
  'id',
  'name',
);

export type LibraryRoute = Read<typeof readRoute>;

/** The activities and planned routes of another walker. */
export const normaliseCommunityGpxLibrary = recordReader({
  name: trimmed(500, 'User'),
  /** The walker has made the library private. */
  locked: flag,
  routes: listOf(MAX_ROUTES, readRoute),
});

export type CommunityGpxLibrary = Read<typeof normaliseCommunityGpxLibrary>;

export async function loadGpxLibrary(walkerId: string, signal: AbortSignal): Promise<CommunityGpxLibrary> {
  const library = normaliseCommunityGpxLibrary(await askAsUser(profilePath(walkerId, '/gpx'), { signal }));
  if (!library) throw new Error('Invalid GPX library response');
  return library;
}

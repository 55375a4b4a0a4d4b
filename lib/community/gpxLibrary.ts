import { isObject, readAmount, readPositiveId, readRecords, readText } from '@/lib/api/read';
import { askAsUser } from '@/lib/session/asUser';
import { profilePath } from './publicProfile';

const MOST_ROUTES = 10_000;

export interface LibraryRoute {
  id: number;
  name: string;
  /** Walked, not only planned. */
  completed: boolean;
  /** Metres. */
  distance: number;
  ascent: number;
}

/** What another walker has recorded and planned. */
export interface CommunityGpxLibrary {
  name: string;
  /** The walker keeps it to themselves. */
  locked: boolean;
  routes: LibraryRoute[];
}

export function normaliseCommunityGpxLibrary(reply: unknown): CommunityGpxLibrary | null {
  if (!isObject(reply)) return null;
  return {
    name: readText(reply.name, 500) ?? 'User',
    locked: reply.locked === true,
    routes: readRecords(reply.routes, MOST_ROUTES, (entry) => {
      const [id, name] = [readPositiveId(entry.id), readText(entry.name, 500)];
      if (!id || !name) return null;
      const { distance, ascent } = entry;
      return {
        id,
        name,
        completed: entry.completed === true,
        distance: readAmount(distance),
        ascent: readAmount(ascent),
      };
    }),
  };
}

export async function loadGpxLibrary(walkerId: string, signal: AbortSignal): Promise<CommunityGpxLibrary> {
  const library = normaliseCommunityGpxLibrary(await askAsUser(profilePath(walkerId, '/gpx'), { signal }));
  if (!library) throw new Error('Invalid GPX library response');
  return library;
}

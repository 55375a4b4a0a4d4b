import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createLoad } from '@/lib/ui/load';
import { type ChatSharedRoute, normaliseMessageRoutes } from './records';

export type ShareableRouteKind = 'completed' | 'planned' | 'saved';

async function loadShareableRoutes(
  signal: AbortSignal,
): Promise<Record<ShareableRouteKind, ChatSharedRoute[]>> {
  const [feed, saved] = await Promise.all([
    fetchJsonAsUser('/account/feed', { signal }),
    fetchJsonAsUser('/account/saved', { signal }),
  ]);
  const own = normaliseMessageRoutes(asObject(feed).routes);
  return {
    completed: own.filter(({ completed }) => completed),
    planned: own.filter(({ completed }) => !completed),
    saved: normaliseMessageRoutes(asObject(saved).posts),
  };
}

/** The routes that the user can share: their own activities and plans, and what they have saved. */
export const createShareableRoutes = () => createLoad({ load: loadShareableRoutes });

export type ShareableRoutes = ReturnType<typeof createShareableRoutes>;

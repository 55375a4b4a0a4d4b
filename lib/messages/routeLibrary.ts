import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createLoad, type Load } from '@/lib/ui/load';
import { type ChatSharedRoute, normaliseMessageRoutes } from './records';

export type ShareableRouteKind = 'completed' | 'planned' | 'saved';

export type ShareableRoutes = Load<Record<ShareableRouteKind, ChatSharedRoute[]>>;

async function loadShareableRoutes(signal: AbortSignal) {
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
export function createShareableRoutes(): ShareableRoutes {
  const routes: ShareableRoutes = createLoad({
    load: loadShareableRoutes,
    // A user without any may have planned the first one in the meantime.
    reloadOnFocus() {
      const { value } = routes.store.getState();
      return value !== undefined && value.completed.length + value.planned.length === 0;
    },
  });
  return routes;
}

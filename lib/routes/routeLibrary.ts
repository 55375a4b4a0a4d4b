import { createStore } from 'zustand/vanilla';
import type { ApiRequestOptions } from '@/lib/api/client';
import { asObject, type JsonObject } from '@/lib/api/read';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { askAsUser } from '@/lib/session/asUser';
import { normalisePlannedRouteLibrary, type PlannedRouteLibraryEntry } from './libraryRoutes';

export interface RouteLibrary {
  planned: PlannedRouteLibraryEntry[];
  completed: PlannedRouteLibraryEntry[];
}

/** The user's routes as they were last received; null before that. All screens share them. */
export const routeLibrary = createStore<{ routes: RouteLibrary | null }>(() => ({ routes: null }));

let lastAsked = 0;

whenAccountChanges(() => {
  lastAsked++;
  routeLibrary.setState({ routes: null });
});

/** Asks the service anew. Resolves to the whole reply, for screens that read more of it than the routes. */
export async function loadRouteLibrary(options: Omit<ApiRequestOptions, 'token'> = {}): Promise<JsonObject> {
  const asked = ++lastAsked;
  const reply = asObject(await askAsUser('/account/gpx', options));
  if (asked === lastAsked) {
    const planned = normalisePlannedRouteLibrary(reply.plannedRoutes);
    const completed = normalisePlannedRouteLibrary(reply.completedRoutes);
    routeLibrary.setState({ routes: { planned, completed } });
  }
  return reply;
}

/** The route has been deleted. */
export function dropLibraryRoute(id: number) {
  const stays = (route: PlannedRouteLibraryEntry) => route.id !== id;
  routeLibrary.setState(({ routes }) => ({
    routes: routes && { planned: routes.planned.filter(stays), completed: routes.completed.filter(stays) },
  }));
}

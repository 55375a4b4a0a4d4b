import type { App, Core } from '../core/http';
import { readBody } from '../core/input';
import { hillsAlong } from '../country/hillsAlong';
import { readPositions } from './directions';

const MAX_POINTS = 20_000;
export function registerRouteHills(app: App, { requireUser, catalogue }: Core) {
  app.post('/api/fells/nearby', requireUser, async (context) => {
    const line = readPositions((await readBody(context)).coordinates, MAX_POINTS);
    return context.json({
      fells: hillsAlong(line, catalogue().hills).map(({ hill, index }) => ({
        id: hill.id,
        name: hill.name,
        slug: hill.slug,
        metres: hill.metres,
        lat: hill.position[1],
        lng: hill.position[0],
        routeIndex: index,
        classification: hill.lists[0]?.label ?? null,
        ...Object.fromEntries(hill.lists.map(({ flag }) => [flag, true])),
      })),
    });
  });
}

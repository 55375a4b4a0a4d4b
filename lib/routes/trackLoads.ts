import { webApi } from '@/lib/api/address';
import { apiErrorMessage, apiRequest } from '@/lib/api/client';
import { errorFromReply, hadNoReply, isCancelled } from '@/lib/api/errors';
import { asObject, isObject, type JsonObject, readNonNegative, readText } from '@/lib/api/read';
import { recordOrEmpty } from '@/lib/api/record';
import { requestAsUser } from '@/lib/session/asUser';
import { DEFAULT_ROUTE_NAME, plannerState } from './plannerState';
import { normalizePlannerActivityType } from './routeFigures';
import { parseRouteLine, parseRouteSegments } from './routePayload';
import { parseRouteWaypoints } from './routeWaypoints';
import { alertRouteNotLoaded, knownFigures, priorityOf, showRoute, toRouteWaypoints } from './showRoute';
import { generateActivityWaypoints, readBaggedFells } from './trackWaypoints';

const readFigures = recordOrEmpty({
  distance: readNonNegative,
  ascent: readNonNegative,
  descent: readNonNegative,
  duration: readNonNegative,
});

/** Shows a recorded track, or a plan that somebody has shared, along its own line. */
function showTrack(record: JsonObject, from: 'activity' | 'transfer') {
  if (!record.mapPoints) throw new Error('This route does not contain any map points.');
  const line = parseRouteLine(record.mapPoints);
  if (line.length < 2) throw new Error('This route does not contain enough valid map points.');
  const activityType = record.activityType
    ? normalizePlannerActivityType(record.activityType)
    : plannerState.getState().activityType;
  const planned = record.completed === false ? toRouteWaypoints(parseRouteWaypoints(record, line)) : [];
  showRoute({
    from,
    waypoints:
      planned.length >= 2 ? planned : generateActivityWaypoints(line, readBaggedFells(record.baggedFells)),
    routeName: readText(record.name, 500) ?? DEFAULT_ROUTE_NAME,
    activityType,
    routePriority: priorityOf(record),
    isOpen: false,
    route: {
      line,
      recordedSegments: parseRouteSegments(record.mapPoints),
      stats: knownFigures(readFigures(record), line, activityType),
      loadedTraceMode: true,
      openedFromActivity: from === 'activity',
    },
  });
}

let newestRequest = 0;

const pointsOnMap = () =>
  plannerState
    .getState()
    .waypoints.map(({ id }) => id)
    .join();

/** False if nothing was loaded. The user is told why, unless another route has been put on the map meanwhile. */
async function loadTrack(
  from: 'activity' | 'transfer',
  ask: () => ReturnType<typeof apiRequest>,
  readKept: () => Promise<object | null> = async () => null,
) {
  const request = ++newestRequest;
  const before = pointsOnMap();
  const isOvertaken = () => request !== newestRequest || pointsOnMap() !== before;
  try {
    const reply = await ask();
    // A server error doesn't mean that the route is gone.
    if (reply.status >= 500) throw errorFromReply(await reply.text(), reply.status);
    if (!reply.ok) throw new Error('That route is no longer available.');
    const body = asObject(await reply.json());
    const record = from === 'transfer' ? body.route : (body.activity ?? body);
    if (isOvertaken()) return false;
    if (!isObject(record)) throw new Error('Scarrowden returned an incomplete route.');
    showTrack(record, from);
    return true;
  } catch (error) {
    const kept = asObject(hadNoReply(error) ? await readKept().catch(() => null) : null);
    if (isOvertaken() || isCancelled(error)) return false;
    if (parseRouteLine(kept.mapPoints).length >= 2) {
      showTrack(kept, from);
      return true;
    }
    alertRouteNotLoaded(apiErrorMessage(error, 'Check your connection and try opening the route again.'));
    return false;
  }
}

const isLinkId = (id: string) => /^[\w-]{1,128}$/.test(id);

/** If the service can't be reached, the phone's own copy is used, if there is one. */
export async function loadRouteFromActivity(
  id: string,
  readKept?: () => Promise<object | null>,
): Promise<boolean> {
  if (!isLinkId(id)) return false;
  const ask = () => requestAsUser(`/activity/${id}`, { throwOnHttpError: false });
  return loadTrack('activity', ask, readKept);
}

export async function loadTransferredRoute(id: string, token: string): Promise<boolean> {
  if (!isLinkId(id)) return false;
  const path = webApi(`/routes/${id}/transfer?token=${encodeURIComponent(token)}`);
  return loadTrack('transfer', () =>
    apiRequest(path, { throwOnHttpError: false, redirectOnUnauthorized: false }),
  );
}

import { useIsFocused } from 'expo-router';
import { useEffect } from 'react';
import { Dimensions } from 'react-native';
import { useOneTimeParams } from '@/components/navigation/useOneTimeParams';
import { readCachedActivityDetail } from '@/lib/activities/activityCache';
import { wait } from '@/lib/async';
import { fitToCoordinates } from '@/lib/mapScreen/mapCamera';
import { whenMapReady } from '@/lib/mapScreen/mapLoading';
import { closeOverlay } from '@/lib/mapScreen/mapScreen';
import { areRoutesSuggested } from '@/lib/mapScreen/presses';
import { endRegionHighlight, showRegionHighlight } from '@/lib/mapScreen/regionHighlight';
import { routeDraft } from '@/lib/routes/draftAutosave';
import { isPlannerBesideMap, PLANNER_WIDTH, plannerSheetHeights } from '@/lib/routes/plannerSheet';
import { plannerState } from '@/lib/routes/plannerState';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { routePlanner, routeShown } from '@/lib/routes/routePlanner';
import { takePendingMapRoute } from '@/tasks/routeHandOff';

const ROUTE_PARAMS = [
  'region',
  'loadActivityId',
  'transferRouteId',
  'transferToken',
  'pendingMapRoute',
] as const;

/** How the map moves to show a new route, by where the route comes from. It first needs a moment to draw the route. */
const VIEWS = {
  activity: { afterMs: 600, padding: { top: 100, right: 92, bottom: 190, left: 48 }, durationMs: 900 },
  transfer: { afterMs: 600, padding: { top: 100, right: 92, bottom: 190, left: 48 }, durationMs: 900 },
  planned: {
    afterMs: 650,
    padding: { top: 80, right: 40, bottom: 140, left: 40 },
    durationMs: 800,
    fly: true,
  },
  gpx: { afterMs: 650, padding: { top: 80, right: 40, bottom: 140, left: 40 }, durationMs: 800, fly: true },
  generated: { afterMs: 180, padding: { top: 34, right: 28, bottom: 170, left: 28 }, durationMs: 700 },
};

/**
 * The padding around a route while the planner is open. It also leaves room for the map's controls and the route's
 * markers.
 */
function besidePlanner() {
  const { width, height } = Dimensions.get('window');
  if (isPlannerBesideMap({ width, height })) {
    return { top: 84, right: 100, bottom: 120, left: PLANNER_WIDTH + 60 };
  }
  const bottom = plannerSheetHeights({ width, height, top: 0 }).collapsed + 24;
  return { top: 84, right: 84, bottom, left: 40 };
}

type Generator = ReturnType<typeof routeGenerator.state.getState>;

async function openRegion(region: string) {
  closeOverlay();
  routeGenerator.clearSuggestions();
  routePlanner.setPlanning(false);
  routePlanner.setOpen(false);
  await whenMapReady();
  await showRegionHighlight(region);
}

/** The share of the screen's height that the list of suggested routes covers. */
const SUGGESTION_SHEET_SHARE = 0.58;

async function showAutoRouteAlternatives(now: Generator, before: Generator) {
  const { alternatives, selectedAlternativeId: id, generateRouteModalVisible: isListed } = now;
  const areNew = alternatives !== before.alternatives;
  const isMapFree = before.generateRouteModalVisible && !isListed;
  if (!areRoutesSuggested(now) || (!areNew && !isMapFree && id === before.selectedAlternativeId)) return;
  await wait(areNew ? 120 : 80);
  const shown = areNew || isMapFree ? alternatives : alternatives.filter((route) => route.id === id);
  const bottom = isListed ? Dimensions.get('window').height * SUGGESTION_SHEET_SHARE : 60;
  fitToCoordinates(
    shown.flatMap(({ geometry }) => geometry.coordinates),
    { top: isListed ? 66 : 110, right: 70, bottom, left: 28 },
  );
}

/** Shows the routes and regions that other screens and links pass to the map. */
export function useMapHandOffs() {
  const isFocused = useIsFocused();

  // This effect must come first, because a route from the parameters below is published at once.
  useEffect(
    () =>
      routeShown.subscribe(async ({ line, from }) => {
        const { afterMs, padding, ...how } = VIEWS[from];
        await whenMapReady();
        await wait(afterMs);
        const { route, isOpen } = plannerState.getState();
        if (route.line === line) fitToCoordinates(line, isOpen ? besidePlanner() : padding, how);
      }),
    [],
  );

  useOneTimeParams(ROUTE_PARAMS, async (message) => {
    const { region, loadActivityId, transferRouteId, transferToken, pendingMapRoute } = message;
    if (region) void openRegion(region);
    else endRegionHighlight();
    const pending = pendingMapRoute ? takePendingMapRoute() : null;
    await routeDraft.restoreRoutePlannerDraftOnMap();
    if (transferRouteId && transferToken)
      void routePlanner.loadTransferredRoute(transferRouteId, transferToken);
    else if (loadActivityId) {
      const readKept = async () => (await readCachedActivityDetail(loadActivityId))?.activity ?? null;
      void routePlanner.loadRouteFromActivity(loadActivityId, readKept);
    } else if (pending) routePlanner.loadPendingRoute(pending);
  });

  useEffect(() => routeGenerator.state.subscribe(showAutoRouteAlternatives), []);

  useEffect(() => {
    if (isFocused) void routeDraft.restoreRoutePlannerDraftOnMap();
  }, [isFocused]);
}

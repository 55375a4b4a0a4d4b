import { useIsFocused } from 'expo-router';
import { useEffect, useReducer } from 'react';
import { useStore } from 'zustand';
import { useIsAdmin } from '@/components/activities/page/useIsAdmin';
import { onConnectionRestored } from '@/lib/api/connection';
import { activityAdded } from '@/lib/changes/activityEdits';
import { loadBusStops } from '@/lib/mapScreen/busStopLayer';
import { layerSwitches } from '@/lib/mapScreen/layerSwitches';
import { readLocationPermission } from '@/lib/mapScreen/locate';
import { mapCamera, readCamera } from '@/lib/mapScreen/mapCamera';
import { retryStaleMapData, startMapLoading } from '@/lib/mapScreen/mapLoading';
import { closeOverlay, mapScreen, pressGuard } from '@/lib/mapScreen/mapScreen';
import { loadSavedRoutesOverlay } from '@/lib/mapScreen/myRoutesLayer';
import { areRoutesSuggested, isPickingPoint } from '@/lib/mapScreen/presses';
import { cancelPrivacyZoneLoad, loadPrivacyZones } from '@/lib/mapScreen/privacyZoneLayer';
import { endRegionHighlight } from '@/lib/mapScreen/regionHighlight';
import { exitSummitProgress, mapHillFilter } from '@/lib/mapScreen/summitProgress';
import { loadParkingOverlay } from '@/lib/maps/overlays';
import { logOfflineFailure, watchSavedAreas } from '@/lib/offline/savedAreas';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { routePlanner } from '@/lib/routes/routePlanner';
import { useSession } from '@/lib/session/useSession';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { appState } from '@/platform/appState';
import { useCloseKey } from '@/platform/backKey';
import { errors } from '@/platform/errors';

const BEFORE_PICK_MS = 500;

/** Loads the data for the layers that are switched on, and bus stops only for the visible part of the map. */
function useLayers(isFocused: boolean) {
  const { showParking, showBusStops, showSavedRoutes, showPrivacyZones } = useStore(layerSwitches);
  const viewport = useStore(mapCamera, (camera) => camera.viewport);
  // Don't use `useIsServiceReachable` here. It also changes when the service stops answering. The layers would then be
  // loaded again, which would fail and remove them from the map.
  const isOnline = useIsOnline();
  const [restorations, countRestoration] = useReducer((count: number) => count + 1, 0);
  useEffect(() => onConnectionRestored(countRestoration), []);
  const [newActivities, countNewActivity] = useReducer((count: number) => count + 1, 0);
  useEffect(() => activityAdded.subscribe(countNewActivity), []);
  const userId = useSession()?.userId;

  // biome-ignore lint/correctness/useExhaustiveDependencies: reload when back online.
  useEffect(() => {
    if (showParking) void loadParkingOverlay();
  }, [showParking, isOnline, restorations]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: reload when back online.
  useEffect(() => {
    void loadBusStops(showBusStops ? viewport : null);
  }, [showBusStops, viewport, isOnline, restorations]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: reload for another account, new activities or when back online.
  useEffect(() => {
    if (showSavedRoutes) void loadSavedRoutesOverlay();
  }, [showSavedRoutes, isOnline, restorations, userId, newActivities]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: reload for another account or when back online.
  useEffect(() => {
    if (!showPrivacyZones || !isFocused) return;
    void loadPrivacyZones();
    return cancelPrivacyZoneLoad;
  }, [showPrivacyZones, isFocused, isOnline, restorations, userId]);
}

const ERROR_LABELS = {
  uncaught: 'Uncaught error',
  fatal: 'Uncaught error (fatal)',
  rejected: 'Unhandled promise rejection',
};

const captureOfflineUncaughtErrors = () =>
  errors.watch((error, kind) => void logOfflineFailure(ERROR_LABELS[kind], error));

/** For administrators, uncaught errors are added to the log of the offline map downloads. */
function useErrorLog() {
  const isAdmin = useIsAdmin();
  useEffect(() => {
    if (!isAdmin) return;
    return captureOfflineUncaughtErrors();
  }, [isAdmin]);
}

/**
 * Everything that the map screen does in the background: it loads data, handles the back key, and closes what is open
 * when the user leaves.
 */
export function useMapScreenEffects() {
  const isFocused = useIsFocused();
  const userId = useSession()?.userId;
  useLayers(isFocused);
  useErrorLog();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each account has its own map data and saved areas.
  useEffect(() => {
    void startMapLoading();
    return watchSavedAreas();
  }, [userId]);

  useEffect(() => pressGuard.stop, []);

  // The route generator closes to let the user choose a point. A second tap on its button would choose the point below.
  useEffect(
    () =>
      routeGenerator.state.subscribe(({ autoRoutePickTarget }, before) => {
        if (autoRoutePickTarget && !before.autoRoutePickTarget) pressGuard.suppressMapPresses(BEFORE_PICK_MS);
      }),
    [],
  );

  // The user may have just granted the location permission to the route generator.
  useEffect(
    () =>
      routeGenerator.state.subscribe(({ locationBusy }, before) => {
        if (before.locationBusy && !locationBusy) void readLocationPermission();
      }),
    [],
  );

  // The user may have granted the location permission in the phone's settings.
  useEffect(
    () =>
      appState.subscribe((state) => {
        if (state === 'active') void readLocationPermission();
      }),
    [],
  );

  useEffect(() => {
    if (!isFocused) return;
    // The user may have granted the location permission to the recorder in the meantime.
    void readLocationPermission();
    void readCamera();
    retryStaleMapData();
    return () => {
      closeOverlay();
      routePlanner.setOpen(false);
      exitSummitProgress();
      endRegionHighlight();
    };
  }, [isFocused]);

  useCloseKey(() => {
    if (mapScreen.getState().overlay) closeOverlay();
    else if (isPickingPoint()) routeGenerator.cancelPick();
    else if (areRoutesSuggested()) routeGenerator.clearSuggestions();
    else if (mapHillFilter.getState().progress) exitSummitProgress();
    else return false;
    return true;
  });
}

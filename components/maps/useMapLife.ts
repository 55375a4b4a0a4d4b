import { useIsFocused } from 'expo-router';
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { showBusStops } from '@/lib/maps/busStopLayer';
import { layerSwitches } from '@/lib/maps/layerSwitches';
import { readLocationPermission } from '@/lib/maps/locate';
import { mapCamera } from '@/lib/maps/mapCamera';
import { startMap } from '@/lib/maps/mapLoading';
import { closeOver, mapScreen, pressGuard } from '@/lib/maps/mapScreen';
import { loadMyRoutes } from '@/lib/maps/myRoutesLayer';
import { loadParking } from '@/lib/maps/overlays';
import { loadPrivacyZones, pausePrivacyZones } from '@/lib/maps/privacyZoneLayer';
import { endRegionHighlight } from '@/lib/maps/regionHighlight';
import { exitSummitProgress, hillChoice } from '@/lib/maps/summitProgress';
import { followSavedAreas } from '@/lib/offline/savedAreas';
import { useSession } from '@/lib/session/useSession';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { useBackKey } from '@/platform/backKey';

/** Layers load while they are switched on, and only what is in sight. */
function useLayers(isFocused: boolean) {
  const { parking, busStops, myRoutes, privacyZones } = useStore(layerSwitches);
  const viewport = useStore(mapCamera, (camera) => camera.viewport);
  const isOnline = useIsOnline();
  const userId = useSession()?.userId;

  useEffect(() => {
    if (parking) void loadParking();
  }, [parking]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: back online, the stops can be had again.
  useEffect(() => {
    void showBusStops(busStops ? viewport : null);
  }, [busStops, viewport, isOnline]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has other routes.
  useEffect(() => {
    if (myRoutes) void loadMyRoutes();
  }, [myRoutes, userId]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has other zones.
  useEffect(() => {
    if (!privacyZones || !isFocused) return;
    void loadPrivacyZones();
    return pausePrivacyZones;
  }, [privacyZones, isFocused, isOnline, userId]);
}

/** What the map's screen does by itself while it is there, in front, and left. */
export function useMapLife() {
  const isFocused = useIsFocused();
  const userId = useSession()?.userId;
  useLayers(isFocused);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each account has a map of its own to load.
  useEffect(() => {
    void startMap();
  }, [userId]);

  useEffect(() => {
    void readLocationPermission();
    const unfollow = followSavedAreas();
    return () => {
      unfollow();
      pressGuard.stop();
    };
  }, []);

  useEffect(() => {
    if (!isFocused) return;
    return () => {
      closeOver();
      exitSummitProgress();
      endRegionHighlight();
    };
  }, [isFocused]);

  useBackKey(() => {
    if (mapScreen.getState().over) closeOver();
    else if (hillChoice.getState().progress) exitSummitProgress();
    else return false;
    return true;
  });
}

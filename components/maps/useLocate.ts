import { type RefObject, useState } from 'react';
import { getCurrentPositionWithTimeout } from '@/lib/maps/position';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { location } from '@/platform/location';
import type { MapHandle } from '@/platform/mapView.types';

const TITLE = 'Where am I?';
const NO_POSITION = 'Your location cannot be detected right now. Move outside or check GPS.';

/** Takes the camera to the user, who is marked on the map from then on. */
export function useLocate(map: RefObject<MapHandle | null>) {
  const [showsUser, setShowsUser] = useState(false);
  const { run, isBusy } = useAction(
    async () => {
      const { granted, canAskAgain } = await location.requestPermission();
      if (!granted) {
        const message = canAskAgain
          ? 'Location permission is needed to find you.'
          : 'Location access is off. Enable it in your device settings.';
        return dialog.tell(TITLE, message);
      }
      setShowsUser(true);
      const fix = await getCurrentPositionWithTimeout().catch(() => null);
      if (!fix) throw new Error(NO_POSITION);
      map.current?.move({
        center: [fix.coords.longitude, fix.coords.latitude],
        zoom: 13,
        durationMs: 500,
        fly: true,
      });
    },
    { failure: { title: TITLE, message: NO_POSITION } },
  );
  return { showsUser, locate: run, isLocating: isBusy };
}

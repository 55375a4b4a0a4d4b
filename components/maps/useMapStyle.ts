import { useMemo, useState } from 'react';
import { WEB_ORIGIN } from '@/lib/api/address';
import { drawnStyle } from '@/lib/maps/drawnStyle';
import type { Bounds } from '@/lib/maps/geo';
import type { MapConfig } from '@/lib/maps/mapConfig';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import { selectOfflineStylePackForViewport, styleForOfflinePack } from '@/lib/offline/packStyles';
import { secureStore } from '@/platform/secureStore';

const STYLE_KEY = 'map_style_id';

/** The published style that the user chose, else the service's first, drawn from the saved area in view. */
export function useMapStyle(
  { styles, mapboxToken }: MapConfig,
  chosenBefore: string | null,
  areas: OfflineMapPack[],
  [west, south, east, north]: Bounds,
) {
  const [chosenId, setChosenId] = useState(chosenBefore);
  const published = styles.find(({ id }) => id === chosenId) ?? styles[0];
  const area = published
    ? selectOfflineStylePackForViewport(areas, published.id, [
        [west, south],
        [east, north],
      ])
    : null;
  // Left to the compiler, the style would be cleaned again after every move of the map.
  const mapStyle = useMemo(
    () => published && styleForOfflinePack(drawnStyle(published, mapboxToken), area, WEB_ORIGIN),
    [published, mapboxToken, area],
  );
  return {
    published,
    mapStyle,
    choose(id: string) {
      setChosenId(id);
      secureStore.set(STYLE_KEY, id).catch(() => {});
    },
  };
}

export const readChosenStyle = () => secureStore.get(STYLE_KEY).catch(() => null);

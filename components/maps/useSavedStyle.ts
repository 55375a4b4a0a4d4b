import { useMemo } from 'react';
import { useStore } from 'zustand';
import type { LngLat } from '@/lib/geo';
import { drawnStyle } from '@/lib/maps/drawnStyle';
import { mapData } from '@/lib/maps/mapData';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import { selectOfflineStylePackForViewport } from '@/lib/offline/packStyles';
import { useIsOnline } from '@/lib/ui/useIsOnline';

/**
 * Without signal, a look of the map that has no saved area in view gives way to one that has: whoever studied the
 * satellite map at home would stand before a black one. Null while the chosen look can stay.
 */
export function useSavedStyle(
  packs: readonly OfflineMapPack[],
  chosenId: string | null,
  view: [LngLat, LngLat] | null,
) {
  const isOnline = useIsOnline();
  const config = useStore(mapData, (data) => data.config);
  const isSaved = (id: string) =>
    view !== null && selectOfflineStylePackForViewport(packs, id, view) !== null;
  const style =
    isOnline || !chosenId || isSaved(chosenId) ? undefined : config?.styles.find(({ id }) => isSaved(id));
  const token = config?.mapboxToken ?? null;
  const document = useMemo(() => style && drawnStyle(style, token), [style, token]);
  return style && typeof document === 'object' ? { id: style.id, document } : null;
}

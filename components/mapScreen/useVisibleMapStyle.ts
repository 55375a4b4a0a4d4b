import { useStore } from 'zustand';
import { cornersOf } from '@/lib/geo';
import { mapCamera } from '@/lib/mapScreen/mapCamera';
import { mapStyle } from '@/lib/mapScreen/mapStyle';
import { savedAreas, useOfflineMapStyle } from '@/lib/offline/savedAreas';

/** The style for the visible part of the map: the chosen one, or without signal one that is saved there. */
export function useVisibleMapStyle() {
  const { activeStyleId: styleId, document } = useStore(mapStyle);
  const packs = useStore(savedAreas, (areas) => areas.packs);
  const view = cornersOf(useStore(mapCamera, (camera) => camera.viewport.bounds));
  return useOfflineMapStyle(packs, { styleId, document }, view);
}

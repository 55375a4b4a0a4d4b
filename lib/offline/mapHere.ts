import { useMemo } from 'react';
import { useStore } from 'zustand';
import { WEB_ORIGIN } from '@/lib/api/address';
import { line } from '@/lib/api/line';
import { drawnStyle } from '@/lib/maps/drawnStyle';
import { mapData } from '@/lib/maps/mapData';
import type { MapStyle } from '@/lib/maps/style';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import type { OfflineMapPack } from './mapPack';
import {
  offlinePackCoversViewport,
  selectPackInLooks,
  styleForOfflinePack,
  type Viewport,
} from './packStyles';

interface Look {
  styleId: string | null;
  document: MapStyle | string;
}

interface MapHere extends Look {
  /** The saved area that the map is drawn from. */
  pack: OfflineMapPack | null;
  /** How much of the view that area holds. */
  saved: 'all' | 'part' | 'none';
}

/**
 * What a map draws in a view. Without signal, a chosen look that isn't saved there gives way to one that is: whoever
 * studied the satellite map at home would stand before a black one.
 */
export function useMapHere(packs: readonly OfflineMapPack[], chosen: Look, view: Viewport | null): MapHere {
  const isOnline = useIsOnline();
  const isSilent = useStore(line, (state) => state.isSilent);
  const config = useStore(mapData, (data) => data.config);
  const { styles = [], mapboxToken = null } = config ?? {};
  const others = isOnline && !isSilent ? [] : styles.map(({ id }) => id);
  const pack = view && chosen.styleId ? selectPackInLooks(packs, [chosen.styleId, ...others], view) : null;
  const styleId = pack?.styleId ?? chosen.styleId;
  const other = styleId === chosen.styleId ? undefined : styles.find(({ id }) => id === styleId);
  // Left to the compiler, the style would be made anew at every move of the map.
  const look = useMemo(() => other && drawnStyle(other, mapboxToken), [other, mapboxToken]);
  const plain = look ?? chosen.document;
  const document = useMemo(() => styleForOfflinePack(plain, pack, WEB_ORIGIN), [plain, pack]);
  const isWhole = view !== null && offlinePackCoversViewport(pack, view);
  return { styleId, document, pack, saved: isWhole ? 'all' : pack ? 'part' : 'none' };
}

import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { WEB_ORIGIN } from '@/lib/api/address';
import { drawnStyle } from '@/lib/maps/drawnStyle';
import { mapData } from '@/lib/maps/mapData';
import type { MapStyle } from '@/lib/maps/style';
import { useMayGetThrough } from '@/lib/ui/useIsOnline';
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

/** On a hill the signal comes and goes. A map that changed its look each time would keep vanishing. */
const STEADY_MS = 60_000;

/** Whether a saved look may have to stand in: from the loss of signal until it has held for a while. */
function useIsCutOff(styleId: string | null): boolean {
  const isNow = !useMayGetThrough();
  const [before, setBefore] = useState<string | null>(null);
  useEffect(() => {
    if (isNow) return setBefore(styleId);
    const timer = setTimeout(() => setBefore(null), STEADY_MS);
    return () => clearTimeout(timer);
  }, [isNow, styleId]);
  // A look that is chosen meanwhile is tried at once.
  return isNow || before === styleId;
}

/**
 * What a map draws in a view. Without signal, a look that isn't saved there gives way to one that is. Otherwise
 * somebody who had chosen the satellite map at home would see a black one on the hill.
 */
export function useMapHere(packs: readonly OfflineMapPack[], chosen: Look, view: Viewport | null): MapHere {
  const isCutOff = useIsCutOff(chosen.styleId);
  const config = useStore(mapData, (data) => data.config);
  const { styles = [], mapboxToken = null } = config ?? {};
  const others = isCutOff ? styles.map(({ id }) => id) : [];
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

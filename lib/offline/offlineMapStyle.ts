import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { WEB_BASE_URL } from '@/lib/api/address';
import { mapData } from '@/lib/maps/mapData';
import { prepareMapStyle } from '@/lib/maps/prepareMapStyle';
import type { MapStyle } from '@/lib/maps/style';
import { useIsServiceReachable } from '@/lib/ui/useIsOnline';
import type { OfflineMapPack } from './mapPack';
import {
  offlinePackCoversViewport,
  selectPackForStyles,
  styleForOfflinePack,
  type Viewport,
} from './packStyles';

interface Look {
  styleId: string | null;
  document: MapStyle | string;
}

interface OfflineMapStyle extends Look {
  /** The saved area from which the map is drawn. */
  pack: OfflineMapPack | null;
  /** How much of the visible map this area covers. */
  coverage: 'all' | 'part' | 'none';
}

/**
 * How long the signal must last before the map returns to the chosen style. On a hill the signal comes and goes, and
 * the map would disappear for a moment at every change of style.
 */
const STEADY_MS = 60_000;

/**
 * True from the loss of signal until the signal has lasted for `STEADY_MS`. Meanwhile a saved style may replace the
 * chosen one.
 */
function useIsOfflineSteadily(styleId: string | null): boolean {
  const isNow = !useIsServiceReachable();
  const [before, setBefore] = useState<string | null>(null);
  useEffect(() => {
    if (isNow) return setBefore(styleId);
    const timer = setTimeout(() => setBefore(null), STEADY_MS);
    return () => clearTimeout(timer);
  }, [isNow, styleId]);
  // If the user chooses another style during this time, the map tries it at once.
  return isNow || before === styleId;
}

/**
 * Decides what a map draws in the given view. Without signal, a style that isn't saved there is replaced by one that
 * is. Otherwise someone who chose the satellite map at home would see a black map on the hill.
 */
export function useOfflineMapStyle(
  packs: readonly OfflineMapPack[],
  chosen: Look,
  view: Viewport | null,
): OfflineMapStyle {
  const isCutOff = useIsOfflineSteadily(chosen.styleId);
  const config = useStore(mapData, (data) => data.config);
  const { styles = [], mapboxToken = null } = config ?? {};
  const others = isCutOff ? styles.map(({ id }) => id) : [];
  const pack = view && chosen.styleId ? selectPackForStyles(packs, [chosen.styleId, ...others], view) : null;
  const styleId = pack?.styleId ?? chosen.styleId;
  const other = styleId === chosen.styleId ? undefined : styles.find(({ id }) => id === styleId);
  // Memoised by hand: the React compiler would rebuild the style every time the map moves.
  const look = useMemo(() => other && prepareMapStyle(other, mapboxToken), [other, mapboxToken]);
  const plain = look ?? chosen.document;
  const document = useMemo(() => styleForOfflinePack(plain, pack, WEB_BASE_URL), [plain, pack]);
  const isWhole = view !== null && offlinePackCoversViewport(pack, view);
  return { styleId, document, pack, coverage: isWhole ? 'all' : pack ? 'part' : 'none' };
}

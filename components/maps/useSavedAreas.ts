import { useEffect, useState } from 'react';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import { listOfflineHillPacks, subscribeOfflineHillPacks } from '@/lib/offline/offlineHills';
import { offlineMapDownloads } from '@/lib/offline/offlineMapDownloads';
import { useLoad } from '@/lib/ui/useLoad';

/** The areas kept for use without signal, those still on their way included. */
export function useOfflineAreas(): OfflineMapPack[] {
  const [areas, setAreas] = useState<OfflineMapPack[]>([]);
  useEffect(() => {
    const end = offlineMapDownloads.subscribe(setAreas);
    void offlineMapDownloads.hydrate();
    return end;
  }, []);
  return areas;
}

/** The same, with the hill pages saved for them. */
export function useSavedAreas() {
  const areas = useOfflineAreas();
  const { value: hillPages = [], reload } = useLoad('hill pages', listOfflineHillPacks);
  useEffect(() => subscribeOfflineHillPacks(reload), [reload]);
  return { areas, hillPages };
}

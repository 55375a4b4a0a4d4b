import { useEffect, useState } from 'react';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import { offlineMapDownloads } from '@/lib/offline/offlineMapDownloads';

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

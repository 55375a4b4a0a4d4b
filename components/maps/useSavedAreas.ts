import { useEffect, useState } from 'react';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import {
  listOfflineHillPacks,
  type OfflineHillPackSummary,
  subscribeOfflineHillPacks,
} from '@/lib/offline/offlineHills';
import { offlineMapDownloads } from '@/lib/offline/offlineMapDownloads';

/** The areas kept for use without signal, and the hill pages saved with them by the area's name. */
export function useSavedAreas() {
  const [areas, setAreas] = useState<OfflineMapPack[]>([]);
  const [hillPages, setHillPages] = useState(new Map<string, OfflineHillPackSummary>());

  useEffect(() => {
    const end = offlineMapDownloads.subscribe(setAreas);
    void offlineMapDownloads.hydrate();
    return end;
  }, []);

  useEffect(() => {
    const read = async () =>
      setHillPages(new Map((await listOfflineHillPacks()).map((pack) => [pack.name, pack])));
    void read();
    return subscribeOfflineHillPacks(() => void read());
  }, []);

  return { areas, hillPages };
}

import { loadMapData } from '@/lib/maps/mapData';
import { type OfflineMapCache, readOfflineMapCache } from '@/lib/offline/mapCache';
import { useLoad } from '@/lib/ui/useLoad';
import { HillMap } from './HillMap';
import { MapWaiting } from './MapWaiting';
import { readChosenStyle } from './useMapStyle';

/** Shows the map that the phone kept, until the service's answer is there. */
export function MapScreen() {
  const { value } = useLoad('kept map', async () => ({
    kept: await readOfflineMapCache(),
    chosenStyleId: await readChosenStyle(),
  }));
  return value ? <LoadedMap {...value} /> : <MapWaiting />;
}

interface Props {
  kept: OfflineMapCache | null;
  chosenStyleId: string | null;
}

function LoadedMap({ kept, chosenStyleId }: Props) {
  const { value, error, reload } = useLoad('map', (signal) => loadMapData(signal, kept?.savedAt));
  const data = value ?? kept;
  if (data) return <HillMap data={data} chosenStyleId={chosenStyleId} />;
  return <MapWaiting onRetry={error ? reload : undefined} />;
}

import { useStore } from 'zustand';
import { askForMapData, mapData } from '@/lib/maps/mapData';
import { useLoad } from '@/lib/ui/useLoad';
import { HillMap } from './HillMap';
import { MapWaiting } from './MapWaiting';
import { readChosenStyle } from './useMapStyle';

/** Shows the map that the phone kept, until the service's answer is there. */
export function MapScreen() {
  const { config, fells } = useStore(mapData);
  const style = useLoad('chosen style', async () => ({ id: await readChosenStyle() }));
  const asked = useLoad('map', () => askForMapData());
  if (config && fells && style.value) {
    return <HillMap data={{ config, fells }} chosenStyleId={style.value.id} />;
  }
  return <MapWaiting onRetry={asked.value === false ? asked.reload : undefined} />;
}

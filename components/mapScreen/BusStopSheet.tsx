import Bus from 'lucide-react-native/icons/bus';
import MapPin from 'lucide-react-native/icons/map-pin';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { IconTile } from '@/components/ui/IconTile';
import { Text } from '@/components/ui/Text';
import type { LatLng } from '@/lib/geo';
import { layerSwitches } from '@/lib/mapScreen/layerSwitches';
import { openOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import { type BusStop, busStopDisplayName, busStopLocationLine } from '@/lib/maps/busStops';
import { carParksOfFee, nearestCarParkToStop } from '@/lib/maps/carParks';
import { mapOverlays } from '@/lib/maps/overlays';
import { MapSheetHeader } from './MapSheetHeader';
import { SheetBody } from './SheetBody';
import { StartHereButton } from './StartHereButton';

const CYAN = '#22d3ee';
const AT_THE_STOP_M = 15;

function useCarParkBeside(stop: LatLng) {
  const carParks = useStore(mapOverlays, ({ parking }) => parking);
  const { showParking, parkingFeeFilter } = useStore(layerSwitches);
  return showParking && carParks
    ? nearestCarParkToStop(stop, carParksOfFee(carParks, parkingFeeFilter))
    : null;
}

export function BusStopSheet({ stop }: { stop: BusStop & LatLng }) {
  const place = busStopLocationLine(stop);
  const near = useCarParkBeside(stop);
  const tens = near && Math.max(10, Math.round(near.metres / 10) * 10);
  return (
    <>
      <MapSheetHeader
        icon={<IconTile Icon={Bus} colour={CYAN} size={46} />}
        eyebrow="BUS STOP"
        colour={CYAN}
        title={busStopDisplayName(stop)}
        closeLabel="Close bus stop details"
      >
        {place !== '' && <Text look="quiet">{place}</Text>}
      </MapSheetHeader>
      <SheetBody>
        <StartHereButton point={{ ...stop, name: busStopDisplayName(stop) }} colour="#67e8f9" />
        {near && (
          <Button
            kind="outline"
            colour="#fbbf24"
            Icon={MapPin}
            label={
              near.metres < AT_THE_STOP_M ? 'View car park at this stop' : `View nearby car park · ${tens} m`
            }
            spoken={`View nearby car park ${near.carPark.name ?? ''}`.trim()}
            onPress={() => {
              pressGuard.armSheetTouchGuard();
              openOverlay({ kind: 'carPark', carPark: near.carPark });
            }}
          />
        )}
      </SheetBody>
    </>
  );
}

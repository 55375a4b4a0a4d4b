import CircleParking from 'lucide-react-native/icons/circle-parking';
import { StyleSheet, View } from 'react-native';
import { IconTile } from '@/components/ui/IconTile';
import { Text } from '@/components/ui/Text';
import { type CarPark, carParkFee, carParkOperator } from '@/lib/maps/carParks';
import { withOpacity } from '@/lib/ui/colour';
import { MapSheetHeader } from './MapSheetHeader';
import { SheetBody } from './SheetBody';
import { StartHereButton } from './StartHereButton';

export function CarParkSheet({ carPark }: { carPark: CarPark }) {
  const { label, colour } = carParkFee(carPark);
  const name = carPark.name ?? 'Car Park';
  return (
    <>
      <MapSheetHeader
        icon={<IconTile Icon={CircleParking} colour={colour} size={46} />}
        title={name}
        closeLabel="Close car park details"
      >
        <Text look="quiet">{carParkOperator(carPark)}</Text>
      </MapSheetHeader>
      <SheetBody>
        <View style={[styles.fee, { backgroundColor: withOpacity(colour, 0.12) }]}>
          <View style={[styles.dot, { backgroundColor: colour }]} />
          <Text style={[styles.feeText, { color: colour }]}>{label}</Text>
        </View>
        <StartHereButton point={{ ...carPark, name }} colour="#a7c39c" />
      </SheetBody>
    </>
  );
}

const styles = StyleSheet.create({
  fee: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 7,
    borderRadius: 999,
  },
  dot: { width: 9, height: 9, borderRadius: 5 },
  feeText: { fontSize: 14, fontWeight: '700' },
});

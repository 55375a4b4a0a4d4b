import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import MapPin from 'lucide-react-native/icons/map-pin';
import MapPinned from 'lucide-react-native/icons/map-pinned';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { type AutoRoutePoint, type AutoRoutePointKind, routeGenerator } from '@/lib/routes/routeGenerator';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

interface Props {
  kind: AutoRoutePointKind;
  label: string;
  point: AutoRoutePoint | null;
}

/** Lets the user choose the start or the destination of a generated route. */
export function PointChoice({ kind, label, point }: Props) {
  const isLocating = useStore(routeGenerator.state, ({ locationBusy }) => locationBusy);
  const spoken = label.toLowerCase();
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <MapPin size={20} color={point ? colours.leaf : colours.faint} />
        <View style={styles.texts}>
          <FieldLabel text={label} />
          <Text numberOfLines={1} look="name" style={!point && styles.none}>
            {point?.name ?? 'Not chosen'}
          </Text>
        </View>
        {point && (
          <IconButton
            Icon={X}
            size={18}
            label={`Clear ${spoken}`}
            onPress={() => routeGenerator.clearPoint(kind)}
          />
        )}
      </View>
      <View style={styles.buttons}>
        {kind === 'start' && (
          <Button
            kind="outline"
            size="small"
            Icon={LocateFixed}
            label={isLocating ? 'Finding you…' : 'My location'}
            spoken={`Use my location as ${spoken}`}
            isBusy={isLocating}
            onPress={() => routeGenerator.pickMyLocationForAutoRoute(kind)}
            style={styles.button}
          />
        )}
        <Button
          kind="outline"
          size="small"
          Icon={MapPinned}
          label="Choose on map"
          spoken={`Choose ${spoken} on map`}
          onPress={() => routeGenerator.startAutoRoutePick(kind)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 12,
    padding: 12,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 1 },
  none: { color: colours.muted, fontWeight: '500' },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1, paddingHorizontal: 8 },
});

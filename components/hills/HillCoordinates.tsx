import Share2 from 'lucide-react-native/icons/share-2';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import type { FellDetail } from '@/lib/hills/fellDetail';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { share } from '@/platform/share';
import { SectionCard } from './SectionCard';

/** The hill's grid reference and coordinates, each with a share button. Renders nothing if all are unknown. */
export function HillCoordinates({ hill: { gridRef, lat, lng } }: { hill: FellDetail }) {
  if (!gridRef && !lat && !lng) return null;
  return (
    <SectionCard title="Find It">
      {gridRef && <ShareCoordinateRow label="OS Grid Reference" value={gridRef} />}
      {lat !== null && <ShareCoordinateRow label="Latitude" value={`${lat.toFixed(4)}°N`} />}
      {lng !== null && (
        <ShareCoordinateRow label="Longitude" value={`${Math.abs(lng).toFixed(4)}°${lng < 0 ? 'W' : 'E'}`} />
      )}
    </SectionCard>
  );
}

function ShareCoordinateRow({ label, value }: { label: string; value: string }) {
  const sharing = useAction(() => share.text({ title: label, message: value }), {
    failure: {
      title: 'Could not share',
      message: `${label} could not be shared. Please try again.`,
      overridesErrorMessage: true,
    },
  });
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        <Text selectable style={styles.value}>
          {value}
        </Text>
      </View>
      <Button
        kind="outline"
        size="small"
        colour={colours.leaf}
        Icon={Share2}
        label="Share"
        spoken={`Share ${label}`}
        onPress={sharing.run}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  value: { color: colours.text, fontSize: 17, fontWeight: '600', fontVariant: ['tabular-nums'] },
  button: { alignSelf: 'center' },
});

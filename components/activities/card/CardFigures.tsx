import type { LucideIcon } from 'lucide-react-native';
import Footprints from 'lucide-react-native/icons/footprints';
import MapPin from 'lucide-react-native/icons/map-pin';
import Timer from 'lucide-react-native/icons/timer';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { cardFigures } from '@/lib/activities/cardContent';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { colours } from '@/lib/ui/theme';

export function CardFigures({ activity }: { activity: ActivityCardItem }) {
  const { distance, ascent, pace, steps } = cardFigures(activity);
  return (
    <View style={styles.row}>
      {distance && <Value Icon={MapPin} label="Distance" value={distance} />}
      {ascent && <Value Icon={TrendingUp} label="Ascent" value={ascent} />}
      {pace && <Value Icon={Timer} label="Pace" value={pace} />}
      <Value Icon={Footprints} label="Steps" value={steps} />
    </View>
  );
}

function Value({ Icon, label, value }: { Icon: LucideIcon; label: string; value: string }) {
  return (
    <View accessible role="img" aria-label={`${label} ${value}`} style={styles.value}>
      <Icon size={14} color={colours.leaf} />
      <Text style={styles.text}>{value}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 6 },
  value: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  text: { color: colours.soft, fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
});

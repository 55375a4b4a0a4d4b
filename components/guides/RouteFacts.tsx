import type { LucideIcon } from 'lucide-react-native';
import Clock from 'lucide-react-native/icons/clock';
import MapPin from 'lucide-react-native/icons/map-pin';
import Mountain from 'lucide-react-native/icons/mountain';
import Navigation from 'lucide-react-native/icons/navigation';
import Ruler from 'lucide-react-native/icons/ruler';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { RouteGuide } from '@/lib/guides/routeGuide';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

const FACTS = [
  { label: 'Distance', Icon: Ruler },
  { label: 'Ascent', Icon: TrendingUp },
  { label: 'Grade', Icon: Mountain },
  { label: 'Time', Icon: Clock },
  { label: 'Start', Icon: Navigation },
  { label: 'OS Map', Icon: MapPin },
];

/** The most important facts about a route, side by side. */
export function RouteFacts({ stats }: Pick<RouteGuide, 'stats'>) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      // In a browser, the arrow keys can scroll this strip only if it can have the focus.
      tabIndex={0}
      style={styles.strip}
      contentContainerStyle={styles.facts}
    >
      {FACTS.map(({ label, Icon }) => {
        const stat = stats.find((each) => each.label === label);
        return stat && <StatChip key={label} Icon={Icon} {...stat} />;
      })}
    </ScrollView>
  );
}

const StatChip = ({ Icon, label, value }: { Icon: LucideIcon; label: string; value: string }) => (
  <View accessible style={styles.fact}>
    <View style={styles.head}>
      <Icon size={14} color={colours.muted} />
      <Text style={styles.label}>{label}</Text>
    </View>
    <Text look="title">{value}</Text>
  </View>
);

const styles = StyleSheet.create({
  strip: { flexGrow: 0 },
  facts: { gap: 10, paddingHorizontal: 16 },
  fact: { minWidth: 104, gap: 4, padding: 12, borderRadius: 14, backgroundColor: CHARCOAL_CARD },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
});

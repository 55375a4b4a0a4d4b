import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { STAT_DETAIL_TYPES, type StatDetailType } from './statDetailTypes';

interface Props {
  type: StatDetailType;
  label: string;
  value: string;
  sub: string;
}

/** One statistic. A press opens its page. */
export function StatCard({ type, label, value, sub }: Props) {
  const { Icon, colour } = STAT_DETAIL_TYPES[type];
  return (
    <Press
      aria-label={`${label}, ${value}, ${sub}`}
      onPress={() => navigation.push(`/account/stat/${type}`)}
      style={styles.card}
    >
      <View style={styles.top}>
        <Icon size={15} color={colour} />
        <Text numberOfLines={2} maxFontSizeMultiplier={1.15} style={styles.label}>
          {label}
        </Text>
        <ChevronRight size={15} color={colours.faint} />
      </View>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        maxFontSizeMultiplier={1.2}
        style={[styles.value, { color: colour }]}
      >
        {value}
      </Text>
      <Text numberOfLines={2} maxFontSizeMultiplier={1.3} look="tiny">
        {sub}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 112,
    gap: 4,
    padding: 14,
    borderRadius: 18,
    backgroundColor: CHARCOAL_CARD,
  },
  top: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  label: { flex: 1, color: colours.muted, fontSize: 12, fontWeight: '700', textTransform: 'uppercase' },
  value: { fontSize: 26, fontWeight: '800', letterSpacing: -0.4, fontVariant: ['tabular-nums'] },
});

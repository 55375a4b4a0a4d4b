import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

/** The colours of the first three places: gold, silver and the app's own green. */
const MEDALS = [colours.warning, colours.soft, colours.leaf];

interface Props {
  rank: number;
  id: string;
  name: string;
  valuePrimary: string;
  valueSub: string;
  colour: string;
}

/** An activity in a ranking. A press opens its page. */
export function RankRow({ rank, id, name, valuePrimary, valueSub, colour }: Props) {
  const medal = MEDALS[rank - 1] ?? colours.muted;
  return (
    <Press
      aria-label={`Rank ${rank}, ${name}, ${valuePrimary}, ${valueSub}`}
      onPress={() => navigation.push(`/activity/${encodeURIComponent(id)}`)}
      style={styles.row}
    >
      <View style={[styles.rank, { backgroundColor: withOpacity(medal, 0.14) }]}>
        <Text maxFontSizeMultiplier={1.2} style={[styles.number, { color: medal }]}>
          #{rank}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {name}
        </Text>
        <Text numberOfLines={2} look="small">
          {valueSub}
        </Text>
      </View>
      <Text style={[styles.value, { color: colour }]}>{valuePrimary}</Text>
      <ChevronRight size={16} color={colours.faint} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 10,
    borderRadius: 14,
    backgroundColor: CHARCOAL_CARD,
  },
  rank: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
  number: { fontSize: 14, fontWeight: '800' },
  texts: { flex: 1, gap: 1 },
  name: { color: colours.text, fontSize: 15, fontWeight: '600' },
  value: { fontSize: 15, fontWeight: '800', fontVariant: ['tabular-nums'] },
});

import { ScrollView, StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import type { StatDetail } from '@/lib/account/statDetails';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { BarChart } from './BarChart';
import { RankRow } from './RankRow';

interface Props {
  detail: StatDetail;
  /** The colour of the statistic, as "#rrggbb". */
  colour: string;
}

export function StatDetailView({ detail: { hero, chips, cards, ranking }, colour }: Props) {
  const tint = { backgroundColor: withOpacity(colour, 0.08), borderColor: withOpacity(colour, 0.25) };
  return (
    <ScrollView contentContainerStyle={styles.content}>
      <View style={[styles.hero, tint]}>
        <Text style={styles.caption}>{hero.caption}</Text>
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          maxFontSizeMultiplier={1.15}
          style={[styles.figure, { color: colour }]}
        >
          {hero.figure}
          <Text style={styles.unit}>{hero.unit}</Text>
        </Text>
        {hero.line && <Text style={styles.line}>{hero.line}</Text>}
      </View>
      <View style={styles.chips}>
        {chips.map(({ label, value }) => (
          <View key={label} accessible style={[styles.chip, { backgroundColor: tint.backgroundColor }]}>
            <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.value, { color: colour }]}>
              {value}
            </Text>
            <Text numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.label}>
              {label}
            </Text>
          </View>
        ))}
      </View>
      {cards.map((card) => (
        <Card key={card.title} title={card.title} isCapital>
          {'months' in card ? (
            <BarChart months={card.months} colour={colour} />
          ) : (
            card.rows.map((row) => (
              <View key={row.label} accessible style={styles.row}>
                <View style={styles.rowTexts}>
                  <Text numberOfLines={2} style={styles.rowLabel}>
                    {row.label}
                  </Text>
                  <Text style={[styles.rowValue, { color: row.colour ?? colour }]}>{row.display}</Text>
                </View>
                <ProgressBar share={row.share} colour={row.colour ?? colour} />
              </View>
            ))
          )}
        </Card>
      ))}
      <Text role="heading" style={styles.heading}>
        {ranking.title}
      </Text>
      {ranking.activities.map((activity, at) => (
        <RankRow key={activity.id} rank={at + 1} colour={colour} {...activity} />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, padding: 16, paddingBottom: 32 },
  hero: { alignItems: 'center', gap: 4, padding: 20, borderRadius: 20, borderWidth: 1 },
  caption: {
    color: colours.muted,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  figure: { fontSize: 50, fontWeight: '900', letterSpacing: -1.5, fontVariant: ['tabular-nums'] },
  unit: { fontSize: 24, fontWeight: '700', letterSpacing: 0 },
  line: { color: colours.muted, fontSize: 14, textAlign: 'center' },
  chips: { flexDirection: 'row', gap: 8 },
  chip: {
    flex: 1,
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: 6,
    paddingVertical: 12,
    borderRadius: 14,
  },
  value: { fontSize: 16, fontWeight: '800', fontVariant: ['tabular-nums'] },
  label: { color: colours.muted, fontSize: 11, textAlign: 'center' },
  row: { gap: 6, paddingVertical: 4 },
  rowTexts: { flexDirection: 'row', justifyContent: 'space-between', gap: 10 },
  rowLabel: { flex: 1, color: colours.soft, fontSize: 14, fontWeight: '600' },
  rowValue: { fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
  heading: {
    marginTop: 10,
    color: colours.soft,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
});

import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { classificationLabelColor, orderFellClassificationLabels } from '@/lib/hills/classifications';
import type { FellDetail } from '@/lib/hills/fellDetail';
import { HILL_LISTS } from '@/lib/hills/hillLists';
import { withQuery } from '@/lib/navigation/params';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { ClassificationPill } from './ClassificationPill';
import { SectionCard } from './SectionCard';

const MAX_NEARBY = 8;
/** Placeholder texts that editors enter while they don't have the data. */
const UNKNOWN = ['Data coming soon', 'Geological data pending update.'];

const CLASSIFICATION_SLUG_BY_LABEL = new Map([
  ...HILL_LISTS.map(({ label, slug }) => [label, slug] as const),
  // Only this list's page has a different slug from the one in hill records.
  ['Dales 30', 'dales-30'],
]);

const known = (value: string | number | null) => (value && !UNKNOWN.includes(String(value)) ? value : null);

/** The hill's figures, its hill lists and its neighbours. Renders nothing if all are unknown. */
export function HillStatistics({ hill, slug }: { hill: FellDetail; slug: string }) {
  const { prominence, metres } = hill;
  const rows = [
    ['Rank', known(hill.rank)],
    ['Parent Range', known(hill.parentRange)],
    ['Nearest Town', known(hill.nearestTown)],
    ['Prominence', prominence === null ? null : `${Number(prominence.toFixed(1))} m`],
  ].filter(([, value]) => value !== null);
  const geology = known(hill.geology);
  const lists = orderFellClassificationLabels(hill.classifications);
  const nearby = hill.nearbyFells.slice(0, MAX_NEARBY);
  if (!rows.length && !geology && !lists.length && !nearby.length) return null;
  return (
    <SectionCard title="Key Statistics">
      {rows.length > 0 && (
        <View style={styles.grid}>
          {rows.map(([label, value]) => (
            <View key={label} style={styles.cell}>
              <Text style={styles.label}>{label}</Text>
              <Text style={styles.value}>{value}</Text>
            </View>
          ))}
        </View>
      )}
      {geology && (
        <View style={styles.block}>
          <Text style={styles.label}>Geology</Text>
          <Text style={styles.value}>{geology}</Text>
        </View>
      )}
      {lists.length > 0 && (
        <View style={styles.block}>
          <Text style={styles.label}>Classifications</Text>
          <View style={styles.pills}>
            {lists.map((label) => {
              const list = CLASSIFICATION_SLUG_BY_LABEL.get(label);
              const open = () =>
                navigation.push(withQuery(`/classification/${list}`, { from: 'fell', fellSlug: slug }));
              return (
                <ClassificationPill
                  key={label}
                  size="sm"
                  fell={{ name: label }}
                  heightM={metres}
                  color={classificationLabelColor(label)}
                  onPress={list ? open : undefined}
                />
              );
            })}
          </View>
        </View>
      )}
      {nearby.length > 0 && (
        <View style={styles.block}>
          <Text style={styles.label}>Nearby Fells</Text>
          <View style={styles.nearby}>
            {nearby.map((name) => (
              <View key={name} style={styles.neighbour}>
                <View style={styles.dot} />
                <Text style={styles.value}>{name}</Text>
              </View>
            ))}
          </View>
        </View>
      )}
    </SectionCard>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 14 },
  cell: { width: '50%', gap: 3, paddingRight: 12 },
  block: { gap: 8 },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  value: { color: colours.text, fontSize: 15, lineHeight: 21, fontWeight: '500' },
  // The gaps keep a tap from hitting the pill above or below.
  pills: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10, rowGap: 18, paddingVertical: 4 },
  nearby: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 6 },
  neighbour: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 5, height: 5, borderRadius: 3, backgroundColor: colours.action },
});

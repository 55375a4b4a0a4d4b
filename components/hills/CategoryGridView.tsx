import Mountain from 'lucide-react-native/icons/mountain';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { cardColours } from '@/lib/hills/cardColours';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from '@/lib/hills/classificationColours';
import type { RegionCategory } from '@/lib/hills/regionPage';
import { countWithNoun, formatCount } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { ClassificationIcon } from './ClassificationIcon';

interface Props {
  title: string;
  items: readonly RegionCategory[];
  onPress: (item: RegionCategory) => void;
}

/** Cards for a region's hill lists or areas, each with its number of hills. */
export function CategoryGridView({ title, items, onPress }: Props) {
  return (
    <View style={styles.group}>
      <View style={styles.heading}>
        <View style={styles.rule} />
        <Text role="heading" style={styles.headingText}>
          {title}
        </Text>
        <View style={styles.rule} />
      </View>
      {items.map((item) => (
        <Category key={item.id} item={item} onPress={() => onPress(item)} />
      ))}
    </View>
  );
}

function Category({ item, onPress }: { item: RegionCategory; onPress: () => void }) {
  const { id, name, count, description, isComing } = item;
  const { text: colour, fill, border } = cardColours(id);
  return (
    <Press
      aria-label={`${name}, ${countWithNoun(count, 'hill')}`}
      disabled={isComing}
      onPress={onPress}
      style={[styles.card, { borderColor: isComing ? CHARCOAL_BORDER : border }]}
    >
      <View style={[styles.tile, { backgroundColor: fill, borderColor: border }]}>
        {CLASSIFICATION_COLOURS.has(normalizeIconKey(id)) ? (
          <ClassificationIcon classification={id} size={32} />
        ) : (
          <Mountain size={20} color={colour} />
        )}
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text numberOfLines={2} style={styles.name}>
            {name}
          </Text>
          <Text style={[styles.count, { color: colour, backgroundColor: fill }]}>{formatCount(count)}</Text>
        </View>
        {description !== '' && (
          <Text numberOfLines={2} look="note">
            {description}
          </Text>
        )}
      </View>
      <Text style={[styles.open, { color: colour }]}>{isComing ? 'COMING SOON' : 'View →'}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  group: { gap: 10 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 2 },
  rule: { flex: 1, height: 1, backgroundColor: 'rgba(255,255,255,0.1)' },
  headingText: {
    color: colours.muted,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.1,
    textTransform: 'uppercase',
  },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: 18,
    borderWidth: 1,
    backgroundColor: CHARCOAL_CARD,
  },
  tile: {
    width: 48,
    height: 48,
    borderRadius: 14,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 3 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, color: colours.text, fontSize: 17, fontWeight: '700' },
  count: {
    flexShrink: 0,
    overflow: 'hidden',
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 8,
    fontSize: 13,
    fontWeight: '700',
  },
  open: { fontSize: 13, fontWeight: '700' },
});

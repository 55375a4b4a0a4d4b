import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { GradientOverlay } from '@/components/ui/GradientOverlay';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { NumberedPage } from '@/lib/guides/collection';
import { guideImageUri } from '@/lib/guides/images';
import { formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

interface Props extends NumberedPage {
  onPress: () => void;
}

/**
 * An article in a collection, with its number. Shown as a card if it has a picture, otherwise as a plain row.
 */
export function CollectionRow({ number: position, page, onPress }: Props) {
  const { title, excerpt, coverImage, createdAt } = page;
  const uri = guideImageUri(coverImage);
  const date = formatDate(createdAt, 'DD MMM YYYY');
  const number = String(position).padStart(2, '0');
  if (uri) {
    return (
      <Press aria-label={`Open ${title}`} onPress={onPress} style={styles.card}>
        <Picture source={{ uri }} fadeMs={180} style={styles.fill} />
        <GradientOverlay stops={[0.1, 0.35, 0.75, 0.94]} />
        <Text style={[styles.number, styles.badge]}>{number}</Text>
        <Text numberOfLines={2} style={[styles.title, styles.large]}>
          {title}
        </Text>
        <View style={styles.footer}>
          <Text style={styles.date}>{date}</Text>
          <Text style={styles.read}>Read</Text>
          <ChevronRight size={16} color={colours.leaf} />
        </View>
      </Press>
    );
  }
  return (
    <Press aria-label={`Open ${title}`} onPress={onPress} style={styles.row}>
      <Text style={styles.number}>{number}</Text>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {excerpt !== '' && (
          <Text numberOfLines={2} look="note">
            {excerpt}
          </Text>
        )}
        {date && <Text style={styles.date}>{date}</Text>}
      </View>
      <ChevronRight size={20} color={colours.faint} />
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    minHeight: 196,
    justifyContent: 'flex-end',
    gap: 4,
    padding: 14,
    overflow: 'hidden',
    borderRadius: 18,
    backgroundColor: CHARCOAL_CARD,
  },
  fill: { position: 'absolute', inset: 0 },
  row: {
    minHeight: 84,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  number: { color: colours.leaf, fontSize: 15, fontWeight: '800', fontVariant: ['tabular-nums'] },
  badge: {
    position: 'absolute',
    top: 12,
    left: 12,
    overflow: 'hidden',
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: 'rgba(17,17,17,0.7)',
  },
  texts: { flex: 1, gap: 3 },
  title: { color: colours.text, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  large: { fontSize: 19, lineHeight: 24 },
  footer: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  date: { flex: 1, color: colours.soft, fontSize: 13 },
  read: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
});

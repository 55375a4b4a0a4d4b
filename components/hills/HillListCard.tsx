import { StyleSheet, View } from 'react-native';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import type { ClassificationHeader } from '@/lib/hills/hillList';
import { withOpacity } from '@/lib/ui/colour';
import { formatCount, nounFor } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { ClassificationIcon } from './ClassificationIcon';

interface Props {
  slug: string;
  header: ClassificationHeader;
  colour: string;
}

/** A summary of a hill list, with its number of hills and the user's progress. */
export function HillListCard({ slug, header, colour }: Props) {
  const { title, description, total, bagged, highestMetres, lowestMetres } = header;
  const share = total > 0 ? bagged / total : 0;
  const heights = [
    highestMetres !== null && `${highestMetres}m highest`,
    lowestMetres !== null && `${lowestMetres}m lowest`,
  ].filter(Boolean);
  return (
    <View style={[styles.card, { borderLeftColor: colour }]}>
      <View style={styles.top}>
        <View style={styles.name}>
          <View style={[styles.icon, { backgroundColor: withOpacity(colour, 0.15) }]}>
            <ClassificationIcon classification={slug} size={36} colour={colour} />
          </View>
          <View style={styles.texts}>
            <Text role="heading" aria-level={1} maxFontSizeMultiplier={1.5} style={styles.title}>
              {title}
            </Text>
            <Text style={[styles.badge, { color: colour }]}>Classification</Text>
          </View>
        </View>
        <View style={styles.total}>
          <Text style={[styles.count, { color: colour }]}>{formatCount(total)}</Text>
          <Text style={styles.countLabel}>{nounFor(total, 'Hill')}</Text>
        </View>
      </View>
      {description !== '' && (
        <Text numberOfLines={3} look="reading">
          {description}
        </Text>
      )}
      {bagged > 0 && (
        <View style={styles.progress}>
          <Text look="quiet">
            <Text style={[styles.strong, { color: colour }]}>{bagged}</Text>/{total} summited ·{' '}
            {(share * 100).toFixed(1)}%
          </Text>
          <ProgressBar share={share} colour={colour} />
        </View>
      )}
      {heights.length > 0 && <Text look="quiet">{heights.join(' · ')}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderRadius: 18, borderLeftWidth: 4, backgroundColor: CHARCOAL_CARD },
  // With a large font, the total wraps to a line of its own.
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  name: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  icon: { width: 56, height: 56, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  texts: { flexShrink: 1, gap: 2 },
  title: { color: colours.text, fontSize: 23, fontWeight: '800', letterSpacing: -0.4 },
  badge: { fontSize: 12, fontWeight: '700', letterSpacing: 0.8, textTransform: 'uppercase' },
  total: { alignItems: 'center' },
  count: { fontSize: 24, fontWeight: '800', fontVariant: ['tabular-nums'] },
  countLabel: { color: colours.muted, fontSize: 12, fontWeight: '600', textTransform: 'uppercase' },
  progress: { gap: 8 },
  strong: { fontSize: 17, fontWeight: '800' },
});

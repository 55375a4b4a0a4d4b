import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { SummitLogFell } from '@/lib/account/summitLog';
import { fellColor, getFellBadges } from '@/lib/hills/classifications';
import { withOpacity } from '@/lib/ui/colour';
import { formatDate, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

const UNCLASSIFIED = [{ label: 'Unclassified', color: colours.muted }];

/** One summited hill. A press opens its page. */
export function SummitLogRow({ fell }: { fell: SummitLogFell }) {
  const { name, slug, baggedAt } = fell;
  const colour = fellColor(fell) ?? colours.muted;
  const metres = roundHalfUp(fell.metres);
  const date = formatDate(baggedAt, 'D MMM');
  const badges = getFellBadges(fell);
  const content = (
    <>
      <View style={[styles.height, { backgroundColor: withOpacity(colour, 0.14) }]}>
        <CairnIcon size={18} color={colour} />
        <Text maxFontSizeMultiplier={1.3} style={[styles.metres, { color: colour }]}>
          {metres}m
        </Text>
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          {date && <Text style={styles.date}>{date}</Text>}
        </View>
        <View style={styles.badges}>
          {(badges.length ? badges : UNCLASSIFIED).map(({ label, color }) => (
            <ClassificationPill key={label} size="sm" fell={{ name: label }} color={color} />
          ))}
        </View>
      </View>
    </>
  );
  if (!slug) return <View style={styles.row}>{content}</View>;
  return (
    <Press
      aria-label={`${name}, ${metres} metres${date ? `, summited ${date}` : ''}`}
      onPress={() => navigation.push(`/fell/${encodeURIComponent(slug)}`)}
      style={styles.row}
    >
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 10,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  height: {
    width: 56,
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderRadius: 12,
  },
  metres: { fontSize: 12, fontWeight: '800', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, gap: 6 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  name: { flex: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 5 },
  date: { color: colours.muted, fontSize: 13, fontWeight: '600' },
});

import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { IconTile } from '@/components/ui/IconTile';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import type { Challenge } from '@/lib/account/challenges';
import { CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { BadgeRow } from './BadgeRow';

interface Props {
  challenge: Challenge;
  Icon: LucideIcon;
  /** "#rrggbb". */
  colour: string;
}

/** One ladder of milestones: the total so far, the next goal, and a badge for each rung. */
export function MilestoneSection({ challenge, Icon, colour }: Props) {
  const { title, stat, statLabel, badges, passed, next } = challenge;
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <IconTile Icon={Icon} colour={colour} size={44} />
        <View style={styles.titles}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          <Text style={[styles.stat, { color: colour }]}>
            {stat} <Text style={styles.statLabel}>{statLabel}</Text>
          </Text>
        </View>
        <View accessible style={styles.unlocked}>
          <Text style={[styles.small, styles.caption]}>Unlocked</Text>
          <Text style={[styles.count, { color: colour }]}>
            {passed}
            <Text style={styles.of}>/{badges.length}</Text>
          </Text>
        </View>
      </View>
      {next && (
        <View style={styles.next}>
          <View style={styles.line}>
            <Text style={[styles.small, styles.caption]}>Next Goal</Text>
            <Text style={[styles.remaining, { color: colour }]}>{next.remaining} to go</Text>
          </View>
          <Text look="item">{next.label}</Text>
          <ProgressBar share={next.pct / 100} colour={colour} />
          <Text style={styles.small}>{next.pct.toFixed(1)}% complete</Text>
        </View>
      )}
      <BadgeRow challenge={challenge} colour={colour} />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 14, padding: 14, borderRadius: 20, backgroundColor: CHARCOAL_CARD },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flex: 1 },
  title: { color: colours.text, fontSize: 16, fontWeight: '800' },
  stat: { fontSize: 22, fontWeight: '800', fontVariant: ['tabular-nums'] },
  statLabel: { color: colours.muted, fontSize: 13, fontWeight: '600' },
  unlocked: { alignItems: 'flex-end' },
  small: { color: colours.muted, fontSize: 12, fontWeight: '600' },
  caption: { letterSpacing: 0.6, textTransform: 'uppercase' },
  count: { fontSize: 18, fontWeight: '800' },
  of: { color: colours.muted },
  next: { gap: 8, padding: 12, borderRadius: 14, backgroundColor: CHARCOAL_ELEVATED },
  line: { flexDirection: 'row', justifyContent: 'space-between' },
  remaining: { fontSize: 13, fontWeight: '700' },
});

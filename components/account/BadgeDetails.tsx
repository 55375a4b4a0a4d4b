import { StyleSheet, View } from 'react-native';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { type Challenge, formatThreshold } from '@/lib/account/challenges';
import { formatCount } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

interface Props {
  badge: Challenge['badges'][number];
  /** The walker's total, in the ladder's unit. */
  value: number;
  unit: string;
  colour: string;
}

/** What a badge requires, and how far the walker has come. */
export function BadgeDetails({ badge, value, unit, colour }: Props) {
  const { desc, threshold, isUnlocked } = badge;
  return (
    <View aria-live="polite" style={styles.details}>
      <Text style={styles.text}>{desc}</Text>
      <View style={styles.line}>
        <Text style={styles.label}>{isUnlocked ? 'Requirement' : 'Goal'}</Text>
        <Text style={[styles.amount, isUnlocked && { color: colour }]}>
          {formatThreshold(threshold)} {unit}
        </Text>
      </View>
      <ProgressBar share={value / threshold} colour={isUnlocked ? colour : colours.muted} />
      <Text style={styles.done}>{isUnlocked ? 'Completed!' : `${formatCount(value)} completed`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: 8, padding: 12, borderRadius: 14, backgroundColor: CHARCOAL_ELEVATED },
  text: { color: colours.soft, fontSize: 14, lineHeight: 20 },
  line: { flexDirection: 'row', justifyContent: 'space-between' },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  amount: { color: colours.text, fontSize: 14, fontWeight: '700' },
  done: { alignSelf: 'flex-end', color: colours.muted, fontSize: 12, fontWeight: '600' },
});

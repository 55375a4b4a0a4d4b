import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useScrollIntoView } from '@/components/ui/FormScroll';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { type Challenge, formatThreshold } from '@/lib/account/challenges';
import { formatCount } from '@/lib/ui/format';
import { CHARCOAL, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

export const POPOVER_WIDTH = 200;
const POINTER_WIDTH = 16;

interface Props {
  badge: Challenge['badges'][number];
  /** The walker's total, in the ladder's unit. */
  value: number;
  unit: string;
  colour: string;
  /** Where the pointer towards the badge is, from the left edge. */
  pointerAt: number;
  onHeight: (height: number) => void;
  /** The place above the badge. */
  style: ViewStyle;
}

/** What a badge requires, and how far the walker has come. */
export function BadgePopover({ badge, value, unit, colour, pointerAt, onHeight, style }: Props) {
  const { desc, targetValue, isUnlocked } = badge;
  const popover = useScrollIntoView('');
  return (
    <View style={[styles.place, style]}>
      <View ref={popover} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
        <View aria-live="polite" style={[styles.panel, { borderColor: colour }]}>
          <Text style={styles.text}>{desc}</Text>
          <View style={styles.amounts}>
            <View style={styles.line}>
              <Text style={styles.label}>{isUnlocked ? 'Requirement' : 'Goal'}</Text>
              <Text style={[styles.amount, isUnlocked && { color: colour }]}>
                {formatThreshold(targetValue)} {unit}
              </Text>
            </View>
            <ProgressBar share={value / targetValue} colour={isUnlocked ? colour : colours.muted} />
            <Text style={styles.done}>{isUnlocked ? 'Completed!' : `${formatCount(value)} completed`}</Text>
          </View>
        </View>
        <View
          style={[styles.pointer, { marginLeft: pointerAt - POINTER_WIDTH / 2, borderTopColor: colour }]}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', top: 0, width: POPOVER_WIDTH, justifyContent: 'flex-end' },
  panel: { gap: 8, padding: 10, borderRadius: 14, borderWidth: 1, backgroundColor: CHARCOAL },
  text: { color: colours.soft, fontSize: 13, lineHeight: 18 },
  amounts: { gap: 6, padding: 8, borderRadius: 10, backgroundColor: CHARCOAL_ELEVATED },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  label: {
    color: colours.muted,
    fontSize: 11,
    fontWeight: '600',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  amount: { color: colours.text, fontSize: 13, fontWeight: '700' },
  done: { alignSelf: 'flex-end', color: colours.muted, fontSize: 12, fontWeight: '600' },
  /** A triangle that points down. */
  pointer: {
    width: 0,
    marginBottom: 3,
    borderTopWidth: 8,
    borderLeftWidth: POINTER_WIDTH / 2,
    borderRightWidth: POINTER_WIDTH / 2,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
  },
});

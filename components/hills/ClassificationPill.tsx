import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { type FellClassificationFlags, fellBadgeStyle } from '@/lib/hills/classifications';
import { toSixDigitColour, withOpacity } from '@/lib/ui/colour';
import { roundHalfUp } from '@/lib/ui/format';

interface PillHill extends FellClassificationFlags {
  name: string;
  metres?: number | null;
  height?: number | null;
  heightM?: number | null;
}

interface Props {
  /** The hill. For a hill list, pass its name here and its colour as `color`. */
  fell: PillHill;
  heightM?: number | null;
  onPress?: (event: GestureResponderEvent) => void;
  size?: 'md' | 'sm';
  color?: string | null;
}

const NEUTRAL = { text: '#94a3b8', border: 'rgba(71,85,105,0.35)' };
const FONT_SCALE_LIMIT = 1.4;

export function ClassificationPill({ fell, heightM, onPress, size, color }: Props) {
  const own = toSixDigitColour(color);
  const { text, border } = own
    ? { text: own, border: withOpacity(own, 0.5) }
    : (fellBadgeStyle(fell) ?? NEUTRAL);
  const height = heightM ?? fell.metres ?? fell.height ?? fell.heightM;
  const metres = height == null ? null : roundHalfUp(height);
  const small = size === 'sm';
  // Enlarges the touch area to a height of 44 px.
  const room = small ? 11 : 8;

  const box = [styles.pill, small && styles.smallPill, { borderColor: border }];
  const content = (
    <>
      <CairnIcon size={small ? 10 : 12} color={text} />
      <Text maxFontSizeMultiplier={FONT_SCALE_LIMIT} style={[styles.name, small && styles.smallName]}>
        {fell.name}
      </Text>
      {metres !== null && (
        <Text
          maxFontSizeMultiplier={FONT_SCALE_LIMIT}
          style={[styles.height, small && styles.smallHeight, { color: text }]}
        >
          {metres}m
        </Text>
      )}
    </>
  );
  if (!onPress) return <View style={box}>{content}</View>;
  return (
    <Press
      aria-label={metres === null ? fell.name : `${fell.name}, ${metres} metres`}
      hitSlop={{ top: room, bottom: room }}
      onPress={onPress}
      style={box}
    >
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: 999,
    backgroundColor: '#1a1a1a',
  },
  smallPill: { gap: 4, paddingHorizontal: 8, paddingVertical: 4 },
  name: { flexShrink: 1, color: '#e2e8f0', fontSize: 12, fontWeight: '600' },
  smallName: { fontSize: 11 },
  height: { fontSize: 10, fontWeight: '500' },
  smallHeight: { fontSize: 9 },
});

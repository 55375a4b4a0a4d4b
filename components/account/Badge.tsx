import Check from 'lucide-react-native/icons/check';
import Lock from 'lucide-react-native/icons/lock';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { Challenge } from '@/lib/account/challenges';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

export const BADGE_WIDTH = 130;

interface Props {
  badge: Challenge['badges'][number];
  colour: string;
  isOpen: boolean;
  onToggle: () => void;
}

/** The badge for one rung of a ladder. A press shows its details. */
export function Badge({ badge: { label, icon, isUnlocked }, colour, isOpen, onToggle }: Props) {
  const ground = isUnlocked ? withOpacity(colour, 0.12) : CHARCOAL_ELEVATED;
  const border = isOpen ? colour : isUnlocked ? withOpacity(colour, 0.3) : 'transparent';
  return (
    <Press
      aria-label={`${label}, ${isUnlocked ? 'unlocked' : 'locked'}`}
      aria-expanded={isOpen}
      onPress={onToggle}
      style={[styles.badge, { backgroundColor: ground, borderColor: border }]}
    >
      <View style={[styles.circle, isUnlocked && { backgroundColor: withOpacity(colour, 0.16) }]}>
        {isUnlocked ? (
          <Text maxFontSizeMultiplier={1.2} style={styles.icon}>
            {icon}
          </Text>
        ) : (
          <Lock size={18} color={colours.faint} />
        )}
      </View>
      <Text
        numberOfLines={2}
        maxFontSizeMultiplier={1.3}
        style={[styles.label, !isUnlocked && styles.locked]}
      >
        {label}
      </Text>
      {isUnlocked && (
        <View style={styles.tag}>
          <Check size={12} strokeWidth={3} color={colour} />
          <Text maxFontSizeMultiplier={1.2} style={[styles.tagText, { color: colour }]}>
            UNLOCKED
          </Text>
        </View>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  badge: {
    width: BADGE_WIDTH,
    minHeight: 128,
    alignItems: 'center',
    gap: 8,
    padding: 12,
    borderRadius: 16,
    borderWidth: 1.5,
  },
  circle: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22 },
  icon: { fontSize: 22 },
  label: { color: colours.text, fontSize: 13, fontWeight: '700', textAlign: 'center' },
  locked: { color: colours.muted },
  tag: { flexDirection: 'row', alignItems: 'center', gap: 3, marginTop: 'auto' },
  tagText: { fontSize: 10, fontWeight: '800', letterSpacing: 0.5 },
});

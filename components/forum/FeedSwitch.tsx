import type { LucideIcon } from 'lucide-react-native';
import Mountain from 'lucide-react-native/icons/mountain';
import Users from 'lucide-react-native/icons/users';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

const HALVES = [
  { key: 'community', label: 'My Community', Icon: Users },
  { key: 'forum', label: 'Mountain Forum', Icon: Mountain },
] as const;

interface Props {
  /** The half that is open. */
  current: 'community' | 'forum';
  /** Opens the other one. */
  onSwitch: () => void;
}

/** The feed has two halves: what one's own walkers do, and what everybody talks about. */
export const FeedSwitch = ({ current, onSwitch }: Props) => (
  <View style={styles.bar}>
    {HALVES.map(({ key, ...half }) => (
      <Half key={key} {...half} onPress={key === current ? undefined : onSwitch} />
    ))}
  </View>
);

function Half({ label, Icon, onPress }: { label: string; Icon: LucideIcon; onPress?: () => void }) {
  const colour = onPress ? colours.muted : colours.white;
  const content = (
    <>
      <Icon size={17} color={colour} />
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        maxFontSizeMultiplier={1.3}
        style={[styles.label, { color: colour }]}
      >
        {label}
      </Text>
    </>
  );
  if (!onPress) return <View style={[styles.half, styles.current]}>{content}</View>;
  return (
    <Press aria-label={label} onPress={onPress} style={styles.half}>
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: 4,
    margin: 12,
    marginBottom: 4,
    padding: 4,
    borderRadius: 18,
    backgroundColor: '#1f1f1f',
  },
  half: {
    flex: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    paddingHorizontal: 8,
    borderRadius: 14,
  },
  current: { backgroundColor: colours.action },
  label: { flexShrink: 1, fontSize: 15, fontWeight: '700' },
});

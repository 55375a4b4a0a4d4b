import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

export function ViewHeading({ Icon, title, text }: { Icon: LucideIcon; title: string; text?: string }) {
  return (
    <View style={styles.heading}>
      <View style={styles.line}>
        <Icon size={17} color={colours.leaf} />
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
      </View>
      {text && <Text style={styles.text}>{text}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: {
    flex: 1,
    color: colours.leaf,
    fontSize: 14,
    fontWeight: '800',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
  text: { color: colours.muted, fontSize: 14, fontStyle: 'italic' },
});

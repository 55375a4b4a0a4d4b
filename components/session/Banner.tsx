import type { LucideIcon } from 'lucide-react-native';
import { type Role, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';

interface Props {
  icon: LucideIcon;
  text: string;
  colour: string;
  fill: string;
  border: string;
  role?: Role;
}

/** A note at the top of a form. */
export function Banner({ icon: Icon, text, colour, fill, border, role }: Props) {
  return (
    <View
      role={role}
      accessibilityLiveRegion="polite"
      style={[styles.banner, { backgroundColor: fill, borderColor: border }]}
    >
      <Icon size={18} color={colour} />
      <Text style={[styles.text, { color: colour }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: 14, borderWidth: 1 },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});

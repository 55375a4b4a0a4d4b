import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Button } from './Button';
import { Text } from './Text';

export interface EmptyStateProps {
  Icon: LucideIcon;
  title: string;
  text?: string;
  /** The way to fill the place. */
  action?: { label: string; onPress: () => void };
}

/** There is nothing here, and that is no failure. */
export function EmptyState({ Icon, title, text, action }: EmptyStateProps) {
  return (
    <View style={styles.empty}>
      <Icon size={40} color={colours.faint} strokeWidth={1.6} />
      <Text style={styles.title}>{title}</Text>
      {text && <Text style={styles.text}>{text}</Text>}
      {action && <Button {...action} style={styles.action} />}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  title: { color: colours.text, fontSize: 18, fontWeight: '700', textAlign: 'center' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 22, textAlign: 'center' },
  action: { alignSelf: 'center', marginTop: 10 },
});

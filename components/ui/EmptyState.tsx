import type { LucideIcon } from 'lucide-react-native';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

export interface EmptyStateProps {
  Icon: LucideIcon;
  title: string;
  text?: string;
  /** Lets the user add something, or look elsewhere. */
  button?: ReactElement;
}

/** Shown instead of an empty list. For a list that failed to load, use `LoadFailureState`. */
export function EmptyState({ Icon, title, text, button }: EmptyStateProps) {
  return (
    <View style={styles.empty}>
      <Icon size={40} color={colours.faint} strokeWidth={1.6} />
      <Text style={styles.title}>{title}</Text>
      {text && <Text style={styles.text}>{text}</Text>}
      {button && <View style={styles.button}>{button}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  title: { color: colours.text, fontSize: 18, fontWeight: '700', textAlign: 'center' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 22, textAlign: 'center' },
  button: { marginTop: 10 },
});

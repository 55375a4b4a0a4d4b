import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Notice } from '@/components/ui/Notice';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

interface Props {
  /** The result of the last attempt. Nothing is shown for "". */
  message: string;
  children: ReactNode;
}

export function FormCard({ message, children }: Props) {
  return (
    <View style={styles.card}>
      {/* Success messages start with a tick. */}
      {message !== '' && <Notice kind={message.startsWith('✓') ? 'good' : 'error'} text={message} />}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 16,
    padding: 18,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: colours.cardBorder,
    backgroundColor: colours.card,
  },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MessageBanner } from './MessageBanner';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

interface Props {
  /** What the last attempt came to; nothing is shown for an empty text. */
  message: string;
  children: ReactNode;
}

export function FormCard({ message, children }: Props) {
  return (
    <View style={styles.card}>
      {message !== '' && <MessageBanner message={message} />}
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

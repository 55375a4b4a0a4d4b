import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { CHARCOAL, CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { ScarrowdenLockup } from './ScarrowdenLockup';
import { Text } from './Text';

interface Props {
  icon?: ReactNode;
  title: string;
  message: string;
  cardBorder?: string;
  /** Drawn behind everything. */
  backdrop?: ReactNode;
  /** Buttons that lead on from here. */
  children?: ReactNode;
}

/** A message that takes the whole screen, with what happened and where to go from here. */
export function FullScreenNotice({ icon, title, message, cardBorder, backdrop, children }: Props) {
  return (
    <View style={styles.page}>
      {backdrop}
      <ScrollView contentContainerStyle={styles.content}>
        <ScarrowdenLockup height={44} />
        <View style={[styles.card, cardBorder !== undefined && { borderColor: cardBorder }]}>
          {icon}
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          <Text style={styles.message}>{message}</Text>
          {children}
        </View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: CHARCOAL },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 24, padding: 24 },
  card: {
    width: '100%',
    maxWidth: 440,
    alignItems: 'center',
    gap: 14,
    padding: 24,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  title: { fontSize: 21, fontWeight: '800', color: colours.text, textAlign: 'center' },
  message: { fontSize: 15, lineHeight: 22, color: colours.muted, textAlign: 'center' },
});

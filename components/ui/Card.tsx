import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  title?: string;
  /** Shows the title in capitals. */
  isCapital?: boolean;
  /** Before the title. */
  icon?: ReactNode;
  /** A number at the right end of the title line. */
  figure?: string;
  /** A small button at the right end of the title line. */
  action?: ReactNode;
  /** A lighter background, for a card inside a sheet or another card, or around darker tiles. */
  isRaised?: boolean;
  children: ReactNode;
}

export function Card({ title, isCapital, icon, figure, action, isRaised, children }: Props) {
  return (
    <View style={[styles.card, isRaised && styles.raised]}>
      {title !== undefined && (
        <View style={styles.head}>
          {icon}
          <Text role="heading" style={[styles.title, isCapital && styles.capital]}>
            {title}
          </Text>
          {figure !== undefined && <Text style={styles.figure}>{figure}</Text>}
          {action}
        </View>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderRadius: 18, backgroundColor: CHARCOAL_CARD },
  raised: { backgroundColor: CHARCOAL_ELEVATED },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  capital: { color: colours.soft, fontSize: 13, letterSpacing: 1.2, textTransform: 'uppercase' },
  figure: { color: colours.text, fontSize: 20, fontWeight: '800', fontVariant: ['tabular-nums'] },
});

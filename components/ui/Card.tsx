import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from './Text';

interface Props {
  title?: string;
  /** The title in capitals. */
  isCapital?: boolean;
  /** Before the title. */
  icon?: ReactNode;
  /** At the title's far end. */
  figure?: string;
  children: ReactNode;
}

export function Card({ title, isCapital, icon, figure, children }: Props) {
  return (
    <View style={styles.card}>
      {title !== undefined && (
        <View style={styles.head}>
          {icon}
          <Text accessibilityRole="header" style={[styles.title, isCapital && styles.capital]}>
            {title}
          </Text>
          {figure !== undefined && <Text style={styles.figure}>{figure}</Text>}
        </View>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  // Narrow sides: the elevation chart takes the screen's width but for 40 points.
  card: { gap: 10, paddingHorizontal: 7, paddingVertical: 14, borderRadius: 18, backgroundColor: '#1a1a1a' },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 7 },
  title: { flex: 1, color: '#f1f5f9', fontSize: 16, fontWeight: '700' },
  capital: { letterSpacing: 1, textTransform: 'uppercase' },
  figure: { color: '#f1f5f9', fontSize: 20, fontWeight: '800', fontVariant: ['tabular-nums'] },
});

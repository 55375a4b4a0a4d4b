import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

/** A section of a page, under a heading with a short coloured bar. */
export function SectionCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.bar} />
        <Text role="heading" aria-level={2} style={styles.title}>
          {title}
        </Text>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 14,
    padding: 18,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  bar: { width: 18, height: 3, borderRadius: 2, backgroundColor: colours.action },
  title: {
    flexShrink: 1,
    color: colours.leaf,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

interface Props {
  title: string;
  /** The colour of the bar before the title. */
  colour: string;
  children: ReactNode;
}

/** One section of a region guide or a route guide. */
export const GuideSection = ({ title, colour, children }: Props) => (
  <View style={styles.section}>
    <View style={styles.head}>
      <View style={[styles.bar, { backgroundColor: colour }]} />
      <Text role="heading" aria-level={2} style={styles.title}>
        {title}
      </Text>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: 12, marginHorizontal: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  bar: { width: 4, height: 18, borderRadius: 2 },
  title: {
    flex: 1,
    color: colours.soft,
    fontSize: 14,
    fontWeight: '800',
    letterSpacing: 1,
    textTransform: 'uppercase',
  },
});

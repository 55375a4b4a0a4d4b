import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  title: string;
  text?: string;
  /** At the title's far end: a small button, a count. */
  action?: ReactNode;
  children: ReactNode;
}

/** A part of a page under its heading, which stands in capitals. */
export function Section({ title, text, action, children }: Props) {
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {action}
      </View>
      {text && <Text style={styles.text}>{text}</Text>}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: {
    flex: 1,
    color: colours.leaf,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  text: { marginTop: -4, color: colours.muted, fontSize: 14, lineHeight: 20 },
});

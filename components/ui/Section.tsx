import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { FieldLabel } from './FieldLabel';
import { Text } from './Text';

interface Props {
  title: string;
  text?: string;
  /** At the right end of the title line, such as a small button or a count. */
  action?: ReactNode;
  /** For a group of choices in a form: makes the title look like the labels of the fields. */
  isField?: boolean;
  children: ReactNode;
}

/** A part of a page, with a heading in capitals. */
export function Section({ title, text, action, isField, children }: Props) {
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        {isField ? (
          <View style={styles.fill}>
            <FieldLabel text={title} />
          </View>
        ) : (
          <Text role="heading" style={[styles.fill, styles.title]}>
            {title}
          </Text>
        )}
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
  fill: { flex: 1 },
  title: {
    color: colours.leaf,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  text: { marginTop: -4, color: colours.muted, fontSize: 14, lineHeight: 20 },
});

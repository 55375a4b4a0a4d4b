import { StyleSheet } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  /** In normal letters, which screen readers say best. */
  text: string;
  /** Follows in its own letters: "(kg)". */
  measure?: string;
}

/** Says in capitals what a field or a group of choices is for. */
export const FieldLabel = ({ text, measure }: Props) => (
  <Text style={styles.label}>
    {text}
    {measure && <Text style={[styles.label, styles.measure]}> {measure}</Text>}
  </Text>
);

const styles = StyleSheet.create({
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  measure: { textTransform: 'none' },
});

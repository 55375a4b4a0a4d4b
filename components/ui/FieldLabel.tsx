import { StyleSheet } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  /** Not in capitals, which screen readers may spell out. The style makes the capitals. */
  text: string;
  /** A unit after the label, which keeps its lower case: "(kg)". */
  labelUnit?: string;
}

/** The label of a field or a group of choices, shown in capitals. */
export const FieldLabel = ({ text, labelUnit }: Props) => (
  <Text style={styles.label}>
    {text}
    {labelUnit && <Text style={[styles.label, styles.measure]}> {labelUnit}</Text>}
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

import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  /** For screen readers. `showsLabel` also shows it below the spinner. */
  label?: string;
  showsLabel?: boolean;
  /** Fills the rest of the screen, with the spinner in the middle. */
  fills?: boolean;
  size?: 'small' | 'large';
  /** Replaces an icon. Screen readers ignore it, because the button around it says that it is busy. */
  isIcon?: boolean;
  colour?: string;
}

/** Shown while something loads and there is nothing else to show yet. */
export function Spinner(props: Props) {
  const { label = 'Loading', showsLabel = false, fills = false, isIcon = false } = props;
  const { size = fills ? 'large' : 'small', colour = colours.action } = props;
  // Hidden from screen readers: the box around it has the label.
  const wheel = <ActivityIndicator aria-hidden size={size} color={colour} />;
  if (isIcon) return wheel;
  return (
    <View role="status" aria-label={label} style={[styles.box, fills && styles.fills]}>
      {wheel}
      {showsLabel && <Text style={styles.label}>{label}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 },
  fills: { flex: 1 },
  label: { color: colours.muted, fontSize: 15, textAlign: 'center' },
});

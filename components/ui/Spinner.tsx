import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  /** Spoken, and drawn below when it is worth reading. */
  label?: string;
  showsLabel?: boolean;
  /** Takes the rest of the screen and stands in its middle. */
  fills?: boolean;
  size?: 'small' | 'large';
  /** Stands where an icon would. It is silent: what it stands in says that it is busy. */
  isIcon?: boolean;
  colour?: string;
}

/** Something is on its way and there is nothing to show yet. */
export function Spinner(props: Props) {
  const { label = 'Loading', showsLabel = false, fills = false, isIcon = false } = props;
  const { size = fills ? 'large' : 'small', colour = colours.action } = props;
  // The box speaks for it.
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
